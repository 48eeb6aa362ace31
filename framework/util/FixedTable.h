#pragma once

#include <cstdint>
#include <utility>

namespace game {

// A short list in a fixed order that can also be read by key. What it lacks is empty.
//
//     static constexpr FixedTable<Fruit, const char*, 2> Names{{{Fruit::Apple, "apple"}, {Fruit::Pear,
//     "pear"}}};
template <class Key, class Value, size_t Count>
struct FixedTable {
    std::pair<Key, Value> entries[Count];

    constexpr const Value* Find(Key key) const {
        for (const auto& entry : entries)
            if (entry.first == key) return &entry.second;
        return nullptr;
    }
    constexpr Value operator[](Key key) const {
        const Value* value = Find(key);
        return value ? *value : Value{};
    }
    constexpr auto begin() const { return entries; }
    constexpr auto end() const { return entries + Count; }
    static constexpr int32_t size() { return Count; }
};

}  // namespace game
