#pragma once

#include <google/protobuf/repeated_field.h>

#include <algorithm>
#include <cstdint>
#include <type_traits>

// Finds entries in the lists of a player's record, by a number that each entry has.
namespace game::localserver {

// None when there is no such entry.
template <class List>
auto* FindById(List& list, int64_t id) {
    const auto found = std::ranges::find_if(list, [id](const auto& entry) { return entry.id() == id; });
    return found == list.end() ? nullptr : &*found;
}
template <class List>
auto* FindArea(List& list, int32_t areaId) {
    const auto found =
        std::ranges::find_if(list, [areaId](const auto& entry) { return entry.area_id() == areaId; });
    return found == list.end() ? nullptr : &*found;
}

// Adds the entry when there is none yet:
//     FindOrAdd(*player.mutable_item_data_list(), &Msg::ItemData::id, &Msg::ItemData::set_id, id)
template <class Entry, class Number>
Entry& FindOrAdd(google::protobuf::RepeatedPtrField<Entry>& list, Number (Entry::*get)() const,
                 void (Entry::*set)(Number), std::type_identity_t<Number> number) {
    for (Entry& entry : list)
        if ((entry.*get)() == number) return entry;
    Entry& added = *list.Add();
    (added.*set)(number);
    return added;
}

}  // namespace game::localserver
