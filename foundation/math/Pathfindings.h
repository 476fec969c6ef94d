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
            const std::pair<const T, Reached>* from; // none: the start
            float cost;
        };
        std::unordered_map<T, Reached> known{{n1, {nullptr, 0}}}; // its entries never move
        using Node = const std::pair<const T, Reached>*;
        PriorityQueue<std::pair<Node, float>> open(128); // with the cost at which it was found
        open.Enqueue({&*known.begin(), 0.f}, 0);
        while (!open.IsEmpty()) {
            auto [node, cost] = open.Dequeue();
            if (cost > node->second.cost) continue; // a cheaper way to it has been followed already
            if (predicate(node->first)) return PathTo<T>(node);
            for (const T& next : neighborsFunc(node->first)) {
                float total = cost + costFunc(node->first, next);
                auto [place, isNew] = known.try_emplace(next, Reached{node, total});
                if (!isNew && !(total < place->second.cost)) continue;
                place->second = {node, total};
                open.Enqueue({&*place, total}, total + heuristicFunc(next));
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

private:
    template <class T, class Node> static std::vector<T> PathTo(Node node) {
        std::vector<T> path;
        for (; node; node = node->second.from) path.push_back(node->first);
        std::reverse(path.begin(), path.end());
        return path;
    }
};
} // namespace Tovan::Utilities
