#pragma once

#include <cstdint>
#include <deque>
#include <optional>

#include "data/masterdata/MasterData.h"

namespace game {

// Single named values of a table, in a class with one line for each:
//
//     const int32_t& FeverCount = Int("n_fever_num", 60, 80);
//
// FeverCount is 60 until the table is read, and 80 if the table lacks it. Without a second number it then
// keeps its value.
class MstConstants {
public:
    MstConstants() = default;
    MstConstants(const MstConstants&) = delete;
    MstConstants& operator=(const MstConstants&) = delete;

    void Read(const MasterTable& table) {
        for (auto& constant : ints_) constant.Read(table);
        for (auto& constant : floats_) constant.Read(table);
    }

protected:
    const int32_t& Int(const char* attribute, int32_t initial, std::optional<int32_t> missing = {}) {
        return ints_.emplace_back(attribute, initial, missing).value;
    }
    const float& Float(const char* attribute, float initial, std::optional<float> missing = {}) {
        return floats_.emplace_back(attribute, initial, missing).value;
    }

private:
    template <class T>
    struct Constant {
        const char* attribute;
        T value;
        std::optional<T> missing;

        Constant(const char* attribute, T initial, std::optional<T> missing)
            : attribute(attribute), value(initial), missing(missing) {}
        void Read(const MasterTable& table) {
            value = table.GetAttributeValue(attribute, missing.value_or(value));
        }
    };
    std::deque<Constant<int32_t>> ints_;
    std::deque<Constant<float>> floats_;
};

}  // namespace game
