#pragma once
#include <algorithm>
#include <unordered_map>

#include "foundation/PriorityContainers.h"

namespace Tovan::Utilities {
// The cheapest way through any graph. Costs must not be negative, and a heuristic must not promise too much.
// neighborsFunc(node) gives a range of nodes, costFunc(from, to) and heuristicFunc(node) numbers. Nodes are compared by
// identity: pointers or numbers. Of equally cheap ways the one found first counts; none: an empty one.
struct Pathfindings {
    struct Steps { // every step costs 1
        template <class T> float operator()(const T&, const T&) const { return 1; }
    };
    struct NoGuess {
        template <class... T> float operator()(const T&...) const { return 0; }
    };

    template <class T, class Test, class Neighbors, class Cost = Steps, class Guess = NoGuess>
    static std::vector<T> ShortestPath(T n1, Test predicate, Neighbors neighborsFunc, Cost costFunc = {},
                                       Guess heuristicFunc = {}) {
        struct Reached {
            T parent;
            float cost;
        };
        std::unordered_map<T, Reached> known{{n1, {n1, 0}}};
        PriorityQueue<std::pair<T, float>> open(128); // with the cost at which it was found
        open.Enqueue({n1, 0.f}, 0);
        while (!open.IsEmpty()) {
            auto [node, cost] = open.Dequeue();
            if (cost > known.at(node).cost) continue; // a cheaper way to it has been followed already
            if (predicate(node)) {
                std::vector<T> path{node};
                while (path.back() != n1) path.push_back(known.at(path.back()).parent);
                std::reverse(path.begin(), path.end());
                return path;
            }
            for (const T& next : neighborsFunc(node)) {
                float total = cost + costFunc(node, next);
                auto [place, isNew] = known.try_emplace(next, Reached{node, total});
                if (!isNew && !(total < place->second.cost)) continue;
                place->second = {node, total};
                open.Enqueue({next, total}, total + heuristicFunc(next));
            }
        }
        return {};
    }
    template <class T, class Neighbors, class Cost = Steps, class Guess = NoGuess>
    static std::vector<T> AStar(T n1, T n2, Neighbors neighborsFunc, Cost costFunc = {}, Guess heuristicFunc = {}) {
        return ShortestPath(
            n1, [&n2](const T& node) { return node == n2; }, neighborsFunc, costFunc,
            [&](const T& node) { return heuristicFunc(node, n2); });
    }
};
} // namespace Tovan::Utilities
