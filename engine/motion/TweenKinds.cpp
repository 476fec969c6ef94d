#include "engine/drawing/Drawing.h"
#include "engine/motion/TweenState.h"
#include "engine/ui/Graphics.h"

namespace Engine {
namespace {
TweenHandle StartKind(Object& target, float seconds, TweenState::Begin begin) {
    return StartTween(std::make_shared<TweenState>(target, seconds, std::move(begin)));
}
Numbers Between(const Numbers& start, const Numbers& way, double along) {
    Numbers value;
    for (std::size_t i = 0; i < value.size(); ++i) value[i] = start[i] + way[i] * along;
    return value;
}

// Numbers from the value read to the end, or as far as the end says.
struct Way {
    Way(const TweenState& tween, const Numbers& start, const Numbers& end) : start(start), way(end) {
        if (!tween.relative) way = Between(end, start, -1);
        this->end = tween.relative ? Between(start, end, 1) : end;
    }
    Numbers At(double along) const { return along == 1 ? end : Between(start, way, along); }
    Numbers start, way, end;
};

TweenHandle JumpAlong(Transform& t, Vec3 end, float height, float seconds, Vec3 (Transform::*get)() const,
                      void (Transform::*set)(Vec3)) {
    return StartKind(t, seconds, [&t, end, height, get, set](const TweenState& tween) {
        Way way(tween, ToNumbers((t.*get)()), ToNumbers(end));
        return [&t, way, height, set](double along, double time) {
            Numbers place = way.At(along);
            place[1] += height * 4 * time * (1 - time);
            (t.*set)(FromNumbers<Vec3>(place));
        };
    });
}
TweenHandle Turning(Transform& t, Vec3 euler, float seconds, Turn turn, Quat (Transform::*get)() const,
                    void (Transform::*set)(Quat)) {
    return StartKind(t, seconds, [&t, euler, turn, get, set](const TweenState& tween) -> TweenState::Mover {
        Quat start = (t.*get)();
        Vec3 from = EulerFromQuat(start), way = tween.relative ? euler : euler - from;
        if (turn == Turn::AddWorld || turn == Turn::AddOwn)
            return [&t, start, euler, turn, set](double along, double) {
                Quat added = QuatFromEuler(euler * float(along));
                (t.*set)(turn == Turn::AddOwn ? start * added : added * start);
            };
        if (turn == Turn::FullWay)
            return [&t, from, way, set](double along, double) { (t.*set)(QuatFromEuler(from + way * float(along))); };
        Quat end = QuatFromEuler(from + way);
        return [&t, start, end, set](double along, double) {
            (t.*set)(along == 1 ? end : BlendOnSphere(start, end, float(along)));
        };
    });
}

// Where a component keeps its colour; groups only have an alpha.
Color* ColorOf(Component& colored) {
    if (auto* graphic = dynamic_cast<Graphic*>(&colored)) return &graphic->color;
    if (auto* sprite = dynamic_cast<SpriteRenderer*>(&colored)) return &sprite->color;
    if (auto* line = dynamic_cast<LineRenderer*>(&colored)) return &line->color;
    return nullptr;
}
float* AlphaOf(Component& colored) {
    if (auto* group = dynamic_cast<CanvasGroup*>(&colored)) return &group->alpha;
    Color* color = ColorOf(colored);
    return color ? &color->a : nullptr;
}
TweenHandle HasNoColor(const Component& part) {
    Log(LogLevel::Warning, part.ToText() + " has no colour to change", &part);
    return {};
}
} // namespace

TweenHandle TweenNumbers(Object& owner, function<Numbers()> get, function<void(const Numbers&)> set, Numbers end,
                         float seconds) {
    return StartKind(owner, seconds, [get = std::move(get), set = std::move(set), end](const TweenState& tween) {
        return [get, set, way = Way(tween, get(), end), axes = tween.axes](double along, double) {
            Numbers value = way.At(along);
            if (axes) {
                Numbers now = get();
                for (std::size_t i = 0; i < value.size(); ++i)
                    if (!(axes & (2 << i))) value[i] = now[i];
            }
            set(value);
        };
    });
}
TweenHandle MoveTo(Transform& t, Vec3 end, float seconds) {
    return TweenValue<Vec3>(
        t, [&t] { return t.Position(); }, [&t](Vec3 v) { t.SetPosition(v); }, end, seconds);
}
TweenHandle MoveLocalTo(Transform& t, Vec3 end, float seconds) {
    return TweenValue<Vec3>(
        t, [&t] { return t.LocalPosition(); }, [&t](Vec3 v) { t.SetLocalPosition(v); }, end, seconds);
}
TweenHandle AnchorTo(RectTransform& t, Vec2 end, float seconds) {
    return TweenValue<Vec2>(
        t, [&t] { return t.Anchored(); }, [&t](Vec2 v) { t.SetAnchored(v); }, end, seconds);
}
TweenHandle ScaleTo(Transform& t, Vec3 end, float seconds) {
    return TweenValue<Vec3>(
        t, [&t] { return t.LocalScale(); }, [&t](Vec3 v) { t.SetLocalScale(v); }, end, seconds);
}
TweenHandle RotateTo(Transform& t, Vec3 euler, float seconds, Turn turn) {
    return Turning(t, euler, seconds, turn, &Transform::Rotation, &Transform::SetRotation);
}
TweenHandle RotateLocalTo(Transform& t, Vec3 euler, float seconds, Turn turn) {
    return Turning(t, euler, seconds, turn, &Transform::LocalRotation, &Transform::SetLocalRotation);
}
TweenHandle JumpTo(Transform& t, Vec3 end, float height, float seconds) {
    return JumpAlong(t, end, height, seconds, &Transform::Position, &Transform::SetPosition);
}
TweenHandle JumpLocalTo(Transform& t, Vec3 end, float height, float seconds) {
    return JumpAlong(t, end, height, seconds, &Transform::LocalPosition, &Transform::SetLocalPosition);
}
TweenHandle FadeTo(Component& colored, float alpha, float seconds) {
    float* shown = AlphaOf(colored);
    if (!shown) return HasNoColor(colored);
    return TweenValue<float>(
        colored, [shown] { return *shown; }, [shown](float a) { *shown = a; }, alpha, seconds);
}
TweenHandle ColorTo(Component& colored, Color end, float seconds) {
    Color* shown = ColorOf(colored);
    if (!shown) return HasNoColor(colored);
    return TweenValue<Color>(
        colored, [shown] { return *shown; }, [shown](Color c) { *shown = c; }, end, seconds);
}

TweenHandle Punch(Object& owner, Get3 get, Set3 set, Vec3 amount, float seconds, int vibrato, float elasticity) {
    int swings = std::max(2, int(float(vibrato) * seconds)); // to one side each
    return StartKind(owner, seconds, [=](const TweenState&) {
        return [=, start = get()](double, double time) {
            double swing = time < 1 ? std::sin(time * swings * 3.14159265358979) * (1 - time) : 0;
            if (swing < 0) swing *= elasticity;
            set(start + amount * float(swing));
        };
    });
}
TweenHandle Shake(Object& owner, Get3 get, Set3 set, float seconds, float strength, int vibrato, float randomness,
                  bool ignoreZ, bool fadeOut) {
    std::size_t jolts = std::size_t(std::max(2, int(float(vibrato) * seconds)));
    return StartKind(owner, seconds, [=](const TweenState&) {
        vector<Vec3> offsets(jolts + 1, Vec3(0)); // begins and ends at rest
        float angle = Random::Range(0.f, 360.f);
        for (std::size_t i = 1; i < jolts; ++i) {
            angle += 180 + Random::Range(-randomness, randomness); // to the other side, more or less
            float turn = glm::radians(angle), lift = ignoreZ ? 0 : glm::radians(Random::Range(-randomness, randomness));
            float far = fadeOut ? strength * (1 - float(i) / float(jolts)) : strength;
            offsets[i] = far * Vec3(std::cos(turn) * std::cos(lift), std::sin(turn) * std::cos(lift), std::sin(lift));
        }
        return [set, offsets, start = get()](double, double time) {
            double at = time * double(offsets.size() - 1);
            std::size_t i = std::min(std::size_t(at), offsets.size() - 2);
            set(time < 1 ? start + Lerp(offsets[i], offsets[i + 1], float(at - double(i))) : start);
        };
    });
}
} // namespace Engine
