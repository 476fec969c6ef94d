#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <ranges>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/types/OrderedMap.h"
#include "foundation/math/Numerics.h"

// Lists read by any index, cut, mixed and matched.
namespace Tovan {
template <class R> using ItemOf = std::ranges::range_value_t<R>;

// ---- by index ----
template <std::ranges::sized_range R> ItemOf<R> TryGet(const R& items, int index, ItemOf<R> otherwise = {}) {
    if (index < 0 || index >= int(std::ranges::size(items))) return otherwise;
    return *std::next(std::ranges::begin(items), index);
}
// The nearest there is; a default one when there is none.
template <std::ranges::sized_range R> ItemOf<R> GetClamped(const R& items, int index) {
    return TryGet(items, std::clamp(index, 0, std::max(int(std::ranges::size(items)) - 1, 0)));
}
template <std::ranges::sized_range R> ItemOf<R> GetRepeat(const R& items, int index) { // round and round
    return TryGet(items, Numerics::Repeat(index, int(std::ranges::size(items))));
}
template <std::ranges::sized_range R> ItemOf<R> GetPingPong(const R& items, int index) { // 0 1 2 1 0 1 ...
    return TryGet(items, int(Numerics::PingPong(float(index), int(std::ranges::size(items)) - 1)));
}
template <std::ranges::range R, std::predicate<const ItemOf<R>&> Test>
const ItemOf<R>* TryGet(const R& items, Test test) {
    auto found = std::ranges::find_if(items, test);
    return found == std::ranges::end(items) ? nullptr : &*found;
}

// ---- cut and mixed ----
// Each part begins with an item that fits; the first one takes what comes before.
template <std::ranges::range R, class Test> std::vector<std::vector<ItemOf<R>>> SplitWhere(const R& items, Test where) {
    std::vector<std::vector<ItemOf<R>>> parts;
    for (auto& item : items) {
        if (parts.empty() || where(item)) parts.emplace_back();
        parts.back().push_back(item);
    }
    return parts;
}
template <std::ranges::range R> std::vector<std::vector<ItemOf<R>>> SplitEvery(const R& items, int count) {
    std::vector<std::vector<ItemOf<R>>> parts;
    for (auto& item : items) {
        if (parts.empty() || int(parts.back().size()) >= count) parts.emplace_back();
        parts.back().push_back(item);
    }
    return parts;
}
template <std::ranges::range R> std::vector<ItemOf<R>> SendToBack(const R& items, int count) { // the first `count`
    std::vector<ItemOf<R>> turned(std::ranges::begin(items), std::ranges::end(items));
    if (count > 0 && count < int(turned.size())) std::ranges::rotate(turned, turned.begin() + count);
    return turned;
}
template <std::ranges::range R> auto LoopAcross(const R& lists) { // the first of each, the second of each ...
    std::vector<ItemOf<ItemOf<R>>> mixed;
    std::size_t longest = 0;
    for (auto& list : lists) longest = std::max(longest, std::size_t(std::ranges::size(list)));
    for (std::size_t i = 0; i < longest; ++i)
        for (auto& list : lists)
            if (i < std::ranges::size(list)) mixed.push_back(*std::next(std::ranges::begin(list), std::ptrdiff_t(i)));
    return mixed;
}
template <std::ranges::range R, class Pair>
auto ChainPair(const R& points, Pair pairing) { // of each and the one before
    std::vector<std::decay_t<std::invoke_result_t<Pair, const ItemOf<R>&, const ItemOf<R>&>>> pairs;
    const ItemOf<R>* previous = nullptr;
    for (auto& point : points) {
        if (previous) pairs.push_back(pairing(point, *previous));
        previous = &point;
    }
    return pairs;
}
template <class T, class... Others> std::vector<T> AsEnumerable(T item, Others... others) {
    return {std::move(item), T(std::move(others))...};
}

// ---- maps ----
// Each item of the first list with the first of the second that has its key; a default one where none has.
template <std::ranges::range R1, std::ranges::range R2, class Key1, class Key2>
auto Match(const R1& first, const R2& second, Key1 key1Func, Key2 key2Func) {
    std::unordered_map<std::decay_t<std::invoke_result_t<Key2, const ItemOf<R2>&>>, const ItemOf<R2>*> byKey;
    for (auto& item : second) byKey.emplace(key2Func(item), &item);
    Engine::OrderedMap<ItemOf<R1>, ItemOf<R2>> matches;
    for (auto& item : first) {
        if (matches.contains(item)) continue;
        auto found = byKey.find(key1Func(item));
        matches[item] = found == byKey.end() ? ItemOf<R2>() : *found->second;
    }
    return matches;
}
template <std::ranges::range R1, std::ranges::range R2, class Key>
auto Match(const R1& first, const R2& second, Key keyFunc) {
    return Match(first, second, keyFunc, keyFunc);
}
template <class K, class V> Engine::OrderedMap<V, K> Flip(const Engine::OrderedMap<K, V>& map) {
    Engine::OrderedMap<V, K> flipped;
    for (auto& [key, value] : map) {
        if (flipped.contains(value)) throw std::invalid_argument("two keys have the same value");
        flipped[value] = key;
    }
    return flipped;
}
// Where several keys have a value, one is picked of them.
template <class K, class V, class Picker>
Engine::OrderedMap<V, K> FlipSafe(const Engine::OrderedMap<K, V>& map, Picker picker) {
    Engine::OrderedMap<V, std::vector<K>> groups;
    for (auto& [key, value] : map) groups[value].push_back(key);
    Engine::OrderedMap<V, K> flipped;
    for (auto& [value, keys] : groups) flipped[value] = picker(keys);
    return flipped;
}
template <class K, class V> Engine::OrderedMap<V, K> FlipSafe(const Engine::OrderedMap<K, V>& map) {
    return FlipSafe(map, [](auto& keys) { return keys.front(); });
}
template <class Map>
typename Map::mapped_type GetOrDefault(const Map& map, const typename Map::key_type& key,
                                       typename Map::mapped_type otherwise = {}) {
    auto found = map.find(key);
    return found == map.end() ? otherwise : found->second;
}
template <class Map, class Make>
typename Map::mapped_type GetOrDefaultFunc(const Map& map, const typename Map::key_type& key, Make defaultFunc) {
    auto found = map.find(key);
    return found == map.end() ? defaultFunc() : found->second;
}
template <class Map, class Additions> Map& Add(Map& root, const Additions& additions) { // replaces what is there
    for (auto& [key, value] : additions) root[key] = value;
    return root;
}
template <class Map> Map& Append(Map& root, const typename Map::key_type& key, typename Map::mapped_type value) {
    root[key] = std::move(value);
    return root;
}

// ---- questions and steps ----
template <std::ranges::range R> bool HasDuplicate(const R& items) {
    std::unordered_set<ItemOf<R>> seen;
    return std::ranges::any_of(items, [&seen](auto& item) { return !seen.insert(item).second; });
}
// The share of those that fit; no number for an empty list. Rounded to so many decimals, or not when below 0.
template <std::ranges::sized_range R, class Test> float RatioOf(const R& items, Test test, int rounds = -1) {
    if (rounds > 15) throw std::invalid_argument("more decimals than a number has");
    float ratio = float(std::ranges::count_if(items, test)) / float(std::ranges::size(items));
    double scale = std::pow(10, rounds);
    return rounds < 0 ? ratio : float(std::nearbyint(double(ratio) * scale) / scale);
}
template <std::ranges::range R1, std::ranges::range R2> bool OrderEquals(const R1& values, const R2& other) {
    return std::ranges::equal(values, other);
}
template <std::ranges::range R, class Action>
void ForEach(R&& values, Action action) { // with the place, if it takes one
    int place = 0;
    for (auto& value : values)
        if constexpr (std::invocable<Action, decltype(value), int>)
            action(value, place++);
        else
            action(value);
}
template <std::ranges::range R, class Select>
std::string Join(const R& values, Select selector, std::string_view separator) {
    std::string text;
    bool isFirst = true;
    for (auto& value : values) {
        if (!std::exchange(isFirst, false)) text += separator;
        text += selector(value);
    }
    return text;
}
template <std::ranges::range R> std::string Join(const R& texts, std::string_view separator) {
    return Join(
        texts, [](auto& text) -> auto& { return text; }, separator);
}
// Those that are a T. Looked for once, kept in `output`.
template <class T, std::ranges::range R>
std::vector<T*>& CastAndCache(const R& sources, std::optional<std::vector<T*>>& output) {
    if (output) return *output;
    output.emplace();
    for (auto& source : sources)
        if (T* fitting = dynamic_cast<T*>(&*source)) output->push_back(fitting);
    return *output;
}
} // namespace Tovan
