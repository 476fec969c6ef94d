#pragma once
#include <algorithm>
#include <list>

#include "engine/types/Format.h"

namespace Tovan::Common {
// Sorted, the least first. A new item comes in front of its equals, but behind those at the end of the list: the order
// in which the event dispatcher calls its listeners follows from this.
template <class T> class PriorityList {
public:
    void Add(T item) { data.insert(data.begin() + PlaceOf(item), std::move(item)); }
    void RemoveAt(int index) {
        data.at(std::size_t(index));
        data.erase(data.begin() + index);
    }
    bool Remove(const T& item) {
        auto found = std::find(data.begin(), data.end(), item);
        if (found == data.end()) return false;
        data.erase(found);
        return true;
    }
    template <class Test> int RemoveAll(Test test) { return int(std::erase_if(data, test)); }
    void Clear() { data.clear(); }

    const T& operator[](int index) const { return data.at(std::size_t(index)); }
    int Count() const { return int(data.size()); }
    auto begin() const { return data.begin(); }
    auto end() const { return data.end(); }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }
    template <class Test> bool Exists(Test test) const { return std::any_of(begin(), end(), test); }
    template <class Test> const T* Find(Test test) const {
        auto found = std::find_if(begin(), end(), test);
        return found == end() ? nullptr : &*found;
    }
    template <class Test> const T* FindLast(Test test) const {
        auto found = std::find_if(data.rbegin(), data.rend(), test);
        return found == data.rend() ? nullptr : &*found;
    }
    std::string ToString() const {
        std::string text;
        for (const T& item : data) text += Engine::ToText(item) + " ";
        return text;
    }
    bool CheckConsistent() const { return std::is_sorted(begin(), end()); }

private:
    std::ptrdiff_t PlaceOf(const T& item) const {
        if (data.empty() || !(data.front() < item)) return 0;
        if (!(item < data.back())) return std::ptrdiff_t(data.size());
        return std::lower_bound(begin(), end(), item) - begin();
    }
    std::vector<T> data;
};

// Sorted, the greatest first; a new item comes in front of its equals.
template <class T> class PriorityLinkedList {
public:
    void Add(T item) {
        auto place = std::find_if(nodes.begin(), nodes.end(), [&item](const T& node) { return !(item < node); });
        nodes.insert(place, std::move(item));
    }
    bool Remove(const T& item) {
        auto found = std::find(nodes.begin(), nodes.end(), item);
        if (found == nodes.end()) return false;
        nodes.erase(found);
        return true;
    }
    void Clear() { nodes.clear(); }
    int Count() const { return int(nodes.size()); }
    auto begin() const { return nodes.begin(); }
    auto end() const { return nodes.end(); }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }
    std::string Description() const {
        std::string text;
        for (const T& item : nodes) text += Engine::ToText(item) + ",";
        return text;
    }
    bool Consistent() const { return std::is_sorted(nodes.rbegin(), nodes.rend()); }

private:
    std::list<T> nodes;
};
} // namespace Tovan::Common

namespace Tovan::Utilities {
// The smallest priority comes out first, equal ones in the order in which they came.
template <class T> class PriorityQueue {
public:
    explicit PriorityQueue(int capacity = 0) { heap.reserve(std::size_t(capacity)); }
    void Enqueue(T item, float priority) {
        heap.push_back({std::move(item), priority, ++enqueued});
        std::push_heap(heap.begin(), heap.end());
    }
    T Dequeue() { // a default one when empty
        if (heap.empty()) return T();
        std::pop_heap(heap.begin(), heap.end());
        T item = std::move(heap.back().item);
        heap.pop_back();
        return item;
    }
    int Count() const { return int(heap.size()); }
    bool IsEmpty() const { return heap.empty(); }
    void Clear() { heap.clear(); }

private:
    struct Entry {
        T item;
        float priority;
        std::uint64_t order;
        bool operator<(const Entry& other) const { // the greatest of a heap comes out first
            return priority != other.priority ? priority > other.priority : order > other.order;
        }
    };
    std::vector<Entry> heap;
    std::uint64_t enqueued = 0;
};
} // namespace Tovan::Utilities
