#include "game/museum/Exhibits.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>
#include <unordered_map>

#include "engine/drawing/models/BuiltModel.h"
#include "engine/drawing/models/Palette.h"
#include "engine/objects/World.h"

using namespace Engine;

namespace Tovan::Kz {
// ---- pieces ----
// Every part of a skeleton joins the first piece of the exhibit that Parts.json names for it.
static int PieceFor(const string& part, const vector<string>& names, const Node& order) {
    auto numberOf = [&names](const string& name) {
        auto found = std::find(names.begin(), names.end(), name);
        return found == names.end() ? -1 : int(found - names.begin());
    };
    if (int own = numberOf(part); own >= 0) return own;
    if (const Node* others = order.Find(part))
        for (const Node& other : others->items)
            if (int piece = numberOf(other.text); piece >= 0) return piece;
    return -1;
}
static ExhibitPiece Centred(Solid&& solid, Vec3 middleOfAll) {
    ExhibitPiece piece;
    Vec3 low, high;
    if (BoundsOf(solid, low, high)) {
        piece.size = high - low;
        piece.middle = (low + high) * 0.5f - middleOfAll;
        for (Corner& corner : solid.corners) corner.position -= (low + high) * 0.5f;
    }
    piece.solid = std::make_shared<const Solid>(std::move(solid));
    return piece;
}
static ExhibitParts TakeApart(const string& model, const vector<string>& names) {
    Node order = Assets::ReadTree("Models/Parts"), tree = ReadModel(model);
    vector<Solid> solids(names.size() + 1); // the last one is the stand
    Vec3 low(INFINITY), high(-INFINITY);
    for (auto& [part, solid] : BuildPieces(Fields(tree, model))) {
        Vec3 from, to;
        if (!BoundsOf(solid, from, to)) continue;
        low = glm::min(low, from);
        high = glm::max(high, to);
        int piece = PieceFor(part, names, order);
        if (piece < 0 && part != "stand")
            Log(LogLevel::Error, model + ": the part \"" + part + "\" belongs to no piece of the exhibit");
        Join(piece < 0 ? solids.back() : solids[std::size_t(piece)], solid);
    }
    ExhibitParts exhibit;
    if (low.x > high.x) low = high = Vec3(0);
    Vec3 middle((low.x + high.x) / 2, 0, (low.z + high.z) / 2);
    exhibit.size = high - low;
    for (std::size_t i = 0; i < names.size(); ++i) exhibit.pieces.push_back(Centred(std::move(solids[i]), middle));
    if (solids.back().corners.empty()) return exhibit;
    for (Corner& corner : solids.back().corners) corner.position -= middle;
    exhibit.stand = std::make_shared<const Solid>(std::move(solids.back()));
    return exhibit;
}
namespace {
struct ExhibitShelf : Subsystem {
    std::unordered_map<string, ExhibitParts> exhibits;
    unsigned region = 0;
};
} // namespace
ExhibitParts FindExhibit(const string& model, const vector<string>& names) {
    auto& shelf = World::now->Part<ExhibitShelf>();
    if (std::exchange(shelf.region, RegionVersion()) != shelf.region) shelf.exhibits.clear();
    string key = model;
    for (const string& name : names) key += "|" + name;
    auto [known, isNew] = shelf.exhibits.try_emplace(key);
    if (isNew) known->second = TakeApart(model, names);
    return known->second;
}

std::shared_ptr<const Solid> JoinPieces(const ExhibitParts& exhibit, const vector<bool>& chosen) {
    auto whole = std::make_shared<Solid>();
    for (std::size_t i = 0; i < exhibit.pieces.size(); ++i) {
        if (!chosen[i]) continue;
        std::size_t first = whole->corners.size();
        Join(*whole, *exhibit.pieces[i].solid);
        for (Corner& corner : span(whole->corners).subspan(first)) corner.position += exhibit.pieces[i].middle;
    }
    return whole;
}

// ---- in the ground ----
static std::shared_ptr<const Solid> CrumbsAround(Vec3 size, int seed) {
    constexpr int count = 16;
    auto solid = std::make_shared<Solid>();
    Pen pen(*solid);
    Color clay = RegionColor("clay");
    for (int i = 0; i < count; ++i) {
        float angle = float(i) * glm::two_pi<float>() / count, radius = 0.07f + 0.08f * Chance(i * 3 + seed);
        pen.color = Shaded(clay, 0.85f + 0.3f * Chance(i + seed));
        pen.Ball({std::cos(angle) * size.x * 0.51f, 0.02f, std::sin(angle) * size.z * 0.51f},
                 Vec3(1.2f, 0.8f, 1) * radius, 5, 3);
    }
    return solid;
}
// The pose in which it fills its block best: upright, on its side or on its back, along the block or across.
static Mat4 FittingPose(Vec3 size, Vec3 block, float sunk) {
    constexpr Vec3 poses[] = {{0, 0, 0}, {0, 0, 90}, {-90, 0, 0}};
    constexpr float share = 0.85f, uprightIsBetter = 1.2f;
    float best = 0;
    Mat4 fitting(1);
    for (Vec3 pose : poses)
        for (float yaw : {0.f, 90.f}) {
            Mat4 turn = PlacedAt(Vec3(0), {0, yaw, 0}) * PlacedAt(Vec3(0), pose);
            Vec3 turned = glm::abs(Vec3(turn * Vec4(size, 0)));
            Vec3 room = block * share / glm::max(turned * Vec3(1, 1 - sunk, 1), Vec3(0.01f));
            float fits = std::min({room.x, room.y, room.z}), value = fits * (pose == Vec3(0) ? uprightIsBetter : 1);
            if (value <= best) continue;
            best = value;
            fitting = PlacedAt({0, turned.y * fits * (0.5f - sunk), 0}, Vec3(0), fits) * turn;
        }
    return fitting;
}
BuriedFind Bury(const ExhibitPiece& piece, Vec3 block, int seed) {
    float sunk = 0.2f + 0.15f * Chance(seed); // part of its height
    BuriedFind find;
    find.place = FittingPose(piece.size, block, sunk);
    Vec3 size = glm::abs(Vec3(find.place * Vec4(piece.size, 0)));
    find.crumbs = CrumbsAround(size, seed);
    return find;
}
} // namespace Tovan::Kz
