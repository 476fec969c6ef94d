#pragma once
#include <algorithm>
#include <optional>
#include <ranges>
#include <vector>

#include "engine/objects/Time.h"
#include "engine/types/TypeRecord.h"
#include "foundation/StringUtils.h"

// Picks and orders by chance. All draw from the game's one source, so that a seed repeats a whole game.
namespace Tovan {
template <class R> using ItemOf = std::ranges::range_value_t<R>;

// Any of them; a default one when there are none.
template <std::ranges::sized_range R> ItemOf<R> GetRandom(const R& items) {
    int count = int(std::ranges::size(items));
    return count > 0 ? *std::next(std::ranges::begin(items), Engine::Random::Range(0, count)) : ItemOf<R>();
}
// The place of one of them, each as often as its weight says among their sum; -1 when there are none, the first when
// they all weigh nothing.
template <std::ranges::sized_range R> int GetRandomIndex(const R& weights) {
    using Weight = std::conditional_t<std::floating_point<ItemOf<R>>, float, int>;
    if (std::ranges::empty(weights)) return -1;
    Weight sum = 0, reached = 0;
    for (Weight weight : weights) sum += std::max<Weight>(weight, 0);
    Weight drawn = Engine::Random::Range(Weight(0), sum) + Weight(std::is_integral_v<Weight>); // whole ones: from 1 on
    int place = 0;
    for (Weight weight : weights) {
        if ((reached += std::max<Weight>(weight, 0)) >= drawn) return place;
        ++place;
    }
    return 0;
}
template <std::ranges::random_access_range R> void RandomShuffle(R&& items) {
    for (int left = int(std::ranges::size(items)); left > 1; --left)
        std::ranges::iter_swap(std::ranges::begin(items) + Engine::Random::Range(0, left),
                               std::ranges::begin(items) + left - 1);
}
template <std::ranges::range R> std::vector<ItemOf<R>> GetRandomElements(const R& items, int count) {
    std::vector<ItemOf<R>> picked(std::ranges::begin(items), std::ranges::end(items));
    RandomShuffle(picked);
    picked.resize(std::size_t(std::clamp(count, 0, int(picked.size()))));
    return picked;
}

// What looks like chance, but is the same in every run and on every device: the order follows from a hash of each
// item's seed text. Without a function, or where it gives none, that is the item's own hash code.
struct HashCodeSeed {
    template <class T> std::string operator()(const T& item) const {
        if constexpr (std::is_integral_v<T>)
            return std::to_string(item);
        else
            return std::to_string(int(std::hash<T>()(item)));
    }
};
template <std::ranges::range R, class Seed = HashCodeSeed>
std::vector<ItemOf<R>> SeededShuffle(const R& items, Seed seedFunc = {}) {
    std::vector<std::pair<std::string, ItemOf<R>>> hashed;
    for (auto& item : items) {
        std::optional<std::string> seed = seedFunc(item);
        hashed.emplace_back(Helper::StringUtils::FastHash(seed ? *seed : HashCodeSeed()(item)), item);
    }
    std::ranges::stable_sort(hashed, {}, &std::pair<std::string, ItemOf<R>>::first);
    std::vector<ItemOf<R>> ordered;
    for (auto& entry : hashed) ordered.push_back(std::move(entry.second));
    return ordered;
}
template <std::ranges::range R, std::invocable<const ItemOf<R>&> Seed>
std::vector<ItemOf<R>> GetRandom(const R& items, int count, Seed seedFunc) {
    auto ordered = SeededShuffle(items, seedFunc);
    ordered.resize(std::size_t(std::clamp(count, 0, int(ordered.size()))));
    return ordered;
}
// The function may also take the item's place.
template <std::ranges::range R, class Seed> ItemOf<R> GetRandom(const R& items, Seed seedFunc) {
    int place = 0;
    auto ordered = SeededShuffle(items, [&](const ItemOf<R>& item) -> std::optional<std::string> {
        if constexpr (std::invocable<Seed, const ItemOf<R>&, int>) {
            std::optional<std::string> seed = seedFunc(item, place);
            std::string fallback = HashCodeSeed()(item) + std::to_string(place++);
            return seed ? seed : fallback;
        } else
            return seedFunc(item);
    });
    return ordered.empty() ? ItemOf<R>() : ordered.front();
}
} // namespace Tovan

struct ListUtils {
    template <class R> static void Shuffle(R&& items) { Tovan::RandomShuffle(items); }
};

// Outcomes and their weights, as designers fill them in. A point on a boundary belongs to the earlier one.
template <class T> struct ChanceDistribution {
    bool fulfill = false; // past the last weight comes the last key, not the default
    std::vector<T> keys;
    std::vector<float> values;

    T Evaluate(float t, T defaultValue = {}) const {
        float sum = 0;
        for (std::size_t i = 0; i < std::min(keys.size(), values.size()); ++i)
            if (t <= (sum += values[i])) return keys[i];
        return fulfill && !keys.empty() ? keys.back() : defaultValue;
    }
    T GetRandom(T defaultValue = {}) const { return Evaluate(Engine::Random::Value(), std::move(defaultValue)); }

    static void Describe(Engine::TypeBuilder<ChanceDistribution>& type) {
        type.Field("fulfill", &ChanceDistribution::fulfill)
            .Field("keys", &ChanceDistribution::keys)
            .Field("values", &ChanceDistribution::values);
    }
};
