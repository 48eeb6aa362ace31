#pragma once

#include <array>
#include <cstddef>
#include <initializer_list>

#include "framework/shared/Constants.h"

namespace game {

// A list of up to five values, for instance some slots of one side, in any order.
template <class T>
class SlotList {
public:
    using value_type = T;
    using const_iterator = const T*;
    static constexpr size_t Max = Constants::MAX_ENEMY_IN_PUZZLE;

    SlotList() = default;
    SlotList(std::initializer_list<T> values) {
        for (const T& value : values) push_back(value);
    }

    size_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    void clear() { size_ = 0; }
    void push_back(T value) {
        if (size_ < Max) values_[size_++] = value;
    }
    // Replaces the value at `index`, or appends when the list is shorter.
    void Put(size_t index, T value) {
        if (index < size_) {
            values_[index] = value;
        } else {
            push_back(value);
        }
    }

    const T& operator[](size_t index) const { return values_[index]; }
    T& operator[](size_t index) { return values_[index]; }
    const T* begin() const { return values_.data(); }
    const T* end() const { return values_.data() + size_; }
    T* begin() { return values_.data(); }
    T* end() { return values_.data() + size_; }

    bool operator==(const SlotList& other) const {
        if (size_ != other.size_) return false;
        for (size_t i = 0; i < size_; ++i)
            if (!(values_[i] == other.values_[i])) return false;
        return true;
    }

private:
    std::array<T, Max> values_{};
    size_t size_ = 0;
};

}  // namespace game
