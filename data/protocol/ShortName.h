#pragma once

#include <google/protobuf/generated_enum_reflection.h>

#include <string>
#include <string_view>

namespace game {

// A value's name as texts are called by it: without the enumeration's own name in front and in PascalCase, so
// that PackObjType_Rice is "Rice" and YouHaveAlreadSentAFeedBack is "YouHaveAlreadSentAfeedBack". The number
// in digits when the enumeration has no such value.
std::string ShortName(const google::protobuf::EnumDescriptor& type, int value);

template <class Enum>
std::string ShortName(Enum value) {
    return ShortName(*google::protobuf::GetEnumDescriptor<Enum>(), value);
}

// "quest_stamina" becomes "QuestStamina", "is_10x_loot" "Is10XLoot".
std::string PropertyName(std::string_view fieldName);

}  // namespace game
