#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

// What DataStorage can keep: texts, bytes, lists, maps by text, and records that name their type and fields:
//
//     struct AccountData {
//         std::string DeviceId;
//         int64_t VobId = 0;
//
//         static constexpr const char* StoredAs = "AccountData";
//         template <class Self, class Field>
//         static void StoredFields(Self& self, Field field) {
//             field("DeviceId", self.DeviceId);
//             field("VobId", self.VobId);
//         }
//     };
//
// A stored value is read back only as the very type that it was. A record may gain fields: what an old one
// lacks keeps its default. An enumeration in a list needs a name of its own: StoredName(const MyEnum*).
namespace game {

using Bytes = std::vector<uint8_t>;

struct StoredObject;
using StoredList = std::vector<struct StoredItem>;
// None, a number, a text, bytes, a list or an object with a type.
using StoredValue = std::variant<std::monostate, bool, int32_t, int64_t, float, double, std::string, Bytes,
                                 std::shared_ptr<StoredList>, std::shared_ptr<StoredObject>>;
struct StoredItem {
    StoredValue value;
};
struct StoredObject {
    std::string type;
    std::vector<std::pair<std::string, StoredValue>> members;

    const StoredValue* Find(std::string_view name) const;
};

// The binary form: the records of an object graph, ended by an end record.
std::string EncodeStored(const StoredValue& value);
// Throws std::runtime_error when the bytes are no such graph. What follows the end record is ignored.
StoredValue DecodeStored(std::string_view bytes);

// --- Between the game's types and stored values -----------------------------------------------------------

inline const char* StoredName(const bool*) { return "Boolean"; }
inline const char* StoredName(const int32_t*) { return "Int32"; }
inline const char* StoredName(const int64_t*) { return "Int64"; }
inline const char* StoredName(const float*) { return "Single"; }
inline const char* StoredName(const double*) { return "Double"; }
inline const char* StoredName(const std::string*) { return "String"; }
template <class T>
requires requires { T::StoredAs; }
const char* StoredName(const T*) { return T::StoredAs; }

template <class T>
requires(!std::is_same_v<T, uint8_t>) StoredValue ToStored(const std::vector<T>& values);
template <class T>
StoredValue ToStored(const std::map<std::string, T>& values);
template <class T>
requires(!std::is_same_v<T, uint8_t>) bool FromStored(const StoredValue& stored, std::vector<T>& values);
template <class T>
bool FromStored(const StoredValue& stored, std::map<std::string, T>& values);

template <class T>
StoredValue ToStored(const T& value) {
    if constexpr (std::is_enum_v<T>) {
        return static_cast<int32_t>(value);
    } else if constexpr (requires { T::StoredAs; }) {
        auto object = std::make_shared<StoredObject>();
        object->type = T::StoredAs;
        T::StoredFields(value, [&](const char* name, const auto& field) {
            object->members.emplace_back(name, ToStored(field));
        });
        return object;
    } else {
        return value;
    }
}
template <class T>
requires(!std::is_same_v<T, uint8_t>) StoredValue ToStored(const std::vector<T>& values) {
    auto items = std::make_shared<StoredList>();
    for (const T& value : values) items->push_back({ToStored(value)});
    auto object = std::make_shared<StoredObject>();
    object->type = std::string("List:") + StoredName(static_cast<const T*>(nullptr));
    object->members.emplace_back("Items", std::move(items));
    return object;
}
template <class T>
StoredValue ToStored(const std::map<std::string, T>& values) {
    auto keys = std::make_shared<StoredList>(), items = std::make_shared<StoredList>();
    for (const auto& [key, value] : values) {
        keys->push_back({key});
        items->push_back({ToStored(value)});
    }
    auto object = std::make_shared<StoredObject>();
    object->type = std::string("Map:") + StoredName(static_cast<const T*>(nullptr));
    object->members.emplace_back("Keys", std::move(keys));
    object->members.emplace_back("Items", std::move(items));
    return object;
}

namespace detail {

inline const StoredObject* ObjectOf(const StoredValue& stored, std::string_view type) {
    const auto* object = std::get_if<std::shared_ptr<StoredObject>>(&stored);
    return object && (*object)->type == type ? object->get() : nullptr;
}
inline const StoredList* ListOf(const StoredObject& object, std::string_view member) {
    const StoredValue* value = object.Find(member);
    const auto* list = value ? std::get_if<std::shared_ptr<StoredList>>(value) : nullptr;
    return list ? list->get() : nullptr;
}

}  // namespace detail

// Each gives false when the stored value is of another type.
template <class T>
bool FromStored(const StoredValue& stored, T& value) {
    if constexpr (std::is_enum_v<T>) {
        const auto* number = std::get_if<int32_t>(&stored);
        if (number) value = static_cast<T>(*number);
        return number;
    } else if constexpr (requires { T::StoredAs; }) {
        const StoredObject* object = detail::ObjectOf(stored, T::StoredAs);
        if (!object) return false;
        bool fits = true;
        T::StoredFields(value, [&](const char* name, auto& field) {
            const StoredValue* member = object->Find(name);
            if (member && !FromStored(*member, field)) fits = false;
        });
        return fits;
    } else {
        const T* same = std::get_if<T>(&stored);
        if (same) value = *same;
        return same;
    }
}
template <class T>
requires(!std::is_same_v<T, uint8_t>) bool FromStored(const StoredValue& stored, std::vector<T>& values) {
    const std::string type = std::string("List:") + StoredName(static_cast<const T*>(nullptr));
    const StoredObject* object = detail::ObjectOf(stored, type);
    const StoredList* items = object ? detail::ListOf(*object, "Items") : nullptr;
    if (!items) return false;
    values.assign(items->size(), {});
    for (size_t i = 0; i < items->size(); ++i) {
        T value{};
        if (!FromStored((*items)[i].value, value)) return false;
        values[i] = std::move(value);
    }
    return true;
}
template <class T>
bool FromStored(const StoredValue& stored, std::map<std::string, T>& values) {
    const std::string type = std::string("Map:") + StoredName(static_cast<const T*>(nullptr));
    const StoredObject* object = detail::ObjectOf(stored, type);
    const StoredList* keys = object ? detail::ListOf(*object, "Keys") : nullptr;
    const StoredList* items = object ? detail::ListOf(*object, "Items") : nullptr;
    if (!keys || !items || keys->size() != items->size()) return false;
    values.clear();
    for (size_t i = 0; i < keys->size(); ++i) {
        std::string key;
        if (!FromStored((*keys)[i].value, key) || !FromStored((*items)[i].value, values[key])) return false;
    }
    return true;
}

}  // namespace game
