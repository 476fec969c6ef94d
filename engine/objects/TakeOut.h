#pragma once
#include <algorithm>
#include <functional>
#include <iterator>
#include <vector>

namespace Engine {
// Takes out of a list what is over. It ends when the caller lets go of the answer: by then nobody walks over the list,
// so whatever it held may change that in letting go.
template <class T, class Test> std::vector<T> TakeOut(std::vector<T>& list, Test isOver) {
    auto over = std::stable_partition(list.begin(), list.end(), std::not_fn(isOver));
    std::vector<T> taken(std::make_move_iterator(over), std::make_move_iterator(list.end()));
    list.erase(over, list.end());
    return taken;
}
} // namespace Engine
