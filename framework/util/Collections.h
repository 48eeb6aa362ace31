#pragma once

#include <algorithm>
#include <cstdint>
#include <stdexcept>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Random.h"

// Small helpers for lists, maps and sets.
namespace game {

template <class T1, class T2>
struct Pair {
    T1 First{};
    T2 Second{};

    bool operator==(const Pair&) const = default;
};

struct ListExtension {
    template <class List>
    static bool IsEmpty(const List& list) {
        return list.empty();
    }
    template <class T>
    static void AddFirst(std::vector<T>& list, T item) {
        list.insert(list.begin(), std::move(item));
    }
    // Removes the first element that equals `item`, if there is one.
    template <class T>
    static void SafeRemove(std::vector<T>& list, const T& item) {
        const auto found = std::find(list.begin(), list.end(), item);
        if (found != list.end()) list.erase(found);
    }
    // Gives the element at `index` and removes the first one that equals it, which in a list with equal
    // elements may stand further in front. Throws std::out_of_range, with a log line, when there is no such
    // index.
    template <class T>
    static T GetAndRemove(std::vector<T>& list, int32_t index) {
        const auto count = static_cast<int32_t>(list.size());
        if (index < 0 || index >= count) {
            engine::Log::Error("Index over range {0}, No : {1})", count, index);
            throw std::out_of_range("no such element in the list");
        }
        T item = list[index];
        list.erase(std::find(list.begin(), list.end(), item));
        return item;
    }
    template <class T>
    static T PopFirst(std::vector<T>& list) {
        return GetAndRemove(list, 0);
    }
    template <class T>
    static T PopLast(std::vector<T>& list) {
        return GetAndRemove(list, static_cast<int32_t>(list.size()) - 1);
    }
    // Swaps each element with one from anywhere in the list.
    template <class List>
    static void Shuffle(List& list) {
        const int count = static_cast<int>(std::size(list));
        for (int i = 0; i < count; ++i) std::swap(list[i], list[engine::Random::Range(0, count)]);
    }
};

struct HashSetExtension {
    template <class Set>
    static bool IsEmpty(const Set& set) {
        return set.empty();
    }
};

struct DictionaryExtension {
    template <class Map, class Key, class Value>
    static void AddOrReplace(Map& map, const Key& key, Value value) {
        map.insert_or_assign(key, std::move(value));
    }
    // Keeps the value that is there.
    template <class Map, class Key, class Value>
    static void AddSafely(Map& map, const Key& key, Value value) {
        if (!map.try_emplace(key, std::move(value)).second)
            engine::Log::Warning("Warning! you regist data to same key point");
    }
};

struct LinqExtension {
    template <class Sequence, class Action>
    static void ForEach(Sequence&& sequence, Action action) {
        for (auto&& element : sequence) action(element);
    }
    // The elements whose keys differ, in order, the first of each key.
    template <class Sequence, class KeySelector>
    static auto Distinct(const Sequence& sequence, KeySelector keySelector) {
        std::vector<std::remove_cvref_t<decltype(*std::begin(sequence))>> distinct;
        std::unordered_set<std::remove_cvref_t<decltype(keySelector(*std::begin(sequence)))>> seen;
        for (const auto& element : sequence)
            if (seen.insert(keySelector(element)).second) distinct.push_back(element);
        return distinct;
    }
};

struct ArrayExtensions {
    // By the first key, and where that is equal by the second, each ascending or descending.
    template <class Array, class Selector1, class Selector2>
    static void Sort(Array& array, Selector1 selector1, bool isDesc1, Selector2 selector2, bool isDesc2) {
        const auto less = [](const auto& a, const auto& b, bool isDesc) { return isDesc ? b < a : a < b; };
        std::sort(std::begin(array), std::end(array), [&](const auto& a, const auto& b) {
            const auto a1 = selector1(a), b1 = selector1(b);
            if (a1 < b1 || b1 < a1) return less(a1, b1, isDesc1);
            return less(selector2(a), selector2(b), isDesc2);
        });
    }
};

}  // namespace game
