#include "engine/drawing/Particles.h"

#include <algorithm>

#include "engine/objects/World.h"

namespace Engine {
// ---- playing ----
void Particles::Play() {
    started = World::now->time;
    stopped = -1;
    ++plays;
}
void Particles::Stop() {
    if (started >= 0 && stopped < 0) stopped = World::now->time;
}
bool Particles::IsPlaying() const {
    if (started < 0 || !effect) return false;
    double end = effect->loop > 0 ? stopped : started;
    return end < 0 || World::now->time < end + effect->duration;
}
void Particles::OnEnable() {
    if (playOnEnable) Play();
}
void Particles::OnDisable() {
    started = -1;
}
void Particles::Describe(TypeBuilder<Particles>& type) {
    type.Base<Component>()
        .Field("effect", &Particles::effect)
        .Field("playOnEnable", &Particles::playOnEnable)
        .Method("Play", &Particles::Play)
        .Method("Stop", &Particles::Stop);
}
REGISTER_TYPE(Particles);

// ---- where they are ----
// The same number for the same seed, 0 to 1.
static float Chance(std::uint32_t seed) {
    seed = (seed ^ 61) ^ (seed >> 16);
    seed *= 9;
    seed ^= seed >> 4;
    seed *= 0x27d4eb2d;
    seed ^= seed >> 15;
    return float(seed >> 8) / float(1 << 24);
}
static Speck SpeckAt(const Burst& burst, int index, std::uint32_t seed, float age, float life) {
    float yaw = (float(index) + Chance(seed + 1)) * 2.39996f; // the golden angle spreads them evenly
    float up = glm::radians(burst.up.At(Chance(seed + 2))), speed = burst.speed.At(Chance(seed + 3));
    float way = burst.drag > 0 ? speed * (1 - std::exp(-burst.drag * age)) / burst.drag : speed * age;
    float ground = burst.radius * std::sqrt(Chance(seed + 4)) + way * std::cos(up);
    float size = burst.scale.At(Chance(seed + 5)) * burst.grow.At(age / life, 1), spin = burst.spin * age;
    float height = burst.height + way * std::sin(up) - burst.gravity * age * age / 2;
    const Node* shape = burst.solid.Find("shape");
    bool isPlate = shape && shape->text == "plate"; // shows its face to whoever looks from above
    float tilt = Chance(seed + 6);
    Vec3 turn = isPlate ? Vec3(-50, 180 + 30 * (tilt - 0.5f), spin / 2) : Vec3(spin * 0.7f, 360 * tilt + spin, 0);
    return {&burst,
            {std::sin(yaw) * ground, height, std::cos(yaw) * ground},
            turn,
            size,
            burst.alpha.At(age / life, 0.5f),
            (std::size_t(index) + seed) % std::max<std::size_t>(burst.colors.size(), 1)};
}
void Particles::EachOf(long round, const std::function<void(const Speck&)>& see) const {
    double begin = started + double(round) * effect->loop;
    auto seed = std::uint32_t(plays * 7919 + std::uint32_t(round) * 104729);
    for (const Burst& burst : effect->bursts)
        for (int i = 0; i < burst.count; ++i) {
            seed += 7;
            double born = begin + burst.delay + burst.over * float(i) / float(burst.count);
            auto age = float(World::now->time - born);
            float life = burst.life.At(Chance(seed));
            if (age < 0 || age >= life || (stopped >= 0 && born > stopped)) continue;
            Speck speck = SpeckAt(burst, i, seed, age, life);
            if (speck.size > 0.004f) see(speck);
        }
}
void Particles::Each(const std::function<void(const Speck&)>& see) const {
    if (!IsPlaying()) return;
    long round = effect->loop > 0 ? long((World::now->time - started) / effect->loop) : 0;
    if (round > 0) EachOf(round - 1, see); // the last ones of the round before still fly
    EachOf(round, see);
}
} // namespace Engine
