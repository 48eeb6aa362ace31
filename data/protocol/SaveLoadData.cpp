/*
 * Converts a SaveLoadData to JSON text and back. VisitMembers pairs each member with its key, and
 * both directions go through it: ToJson passes each pair to the Write for its type, FromJson looks
 * the key up and passes what it finds to the matching Read. Write leaves out defaults, so a
 * missing key stands for the default. Read throws when a value has the wrong kind; unknown keys
 * are ignored.
 */
#include "data/protocol/SaveLoadData.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/FromText.h"

namespace game {
namespace {

using Json = nlohmann::ordered_json;

// Every member with its key, in the order in which they are written.
template <class Record, class Visit>
void VisitMembers(Record& record, const Visit& visit) {
    // Existing saves depend on these keys: after a change, the old value would no longer be found,
    // and the member would keep its default.
    visit("fl", record.IsFirstTimeLoadData);
    visit("itemPrev", record.PreviousItemNumList);
    visit("charaPrev", record.PrevCharaDataIdList);
    visit("equipPrev", record.PrevEquipDataIdList);
    visit("deckIdQ", record.DeckIdForQuest);
    visit("deckIdG", record.DeckIdForGigant);
    visit("deckIdDuel", record.DeckIdForDuel);
    visit("s_n_tm", record.LastSawNotificationTime);
    visit("s_n_chat_post_id", record.LastSawChatPostId);
    visit("s_n_gchat_time", record.LastSawGlobalChatTime);
    visit("s_n_chat_channel", record.LastSawChatChannel);
    visit("followerPrev", record.LastFollowerIdList);
    visit("g_widthdraw_t", record.LastWithdrawFromGuildTime);
    visit("loginbonus_tm", record.LastReceivedLoginBonusTime);
}

void Write(Json& json, const char* key, bool value) {
    // True is the default of the only bool, so only false is written. A bool with the default
    // false would need another rule.
    if (!value) json[key] = value;
}
template <class Integer>
void Write(Json& json, const char* key, Integer value) {
    if (value != 0) json[key] = value;
}
template <class Element>
void Write(Json& json, const char* key, const std::optional<std::vector<Element>>& list) {
    // An empty list is written as [], which keeps it apart from none.
    if (list) json[key] = *list;
}
void Write(Json& json, const char* key, const std::optional<std::map<int32_t, int32_t>>& map) {
    if (!map) return;
    Json& object = json[key] = Json::object();
    // JSON keys are text: the count 2 of item 5 becomes "5":2.
    for (const auto& [id, count] : *map) object[std::to_string(id)] = count;
}

void Read(const Json& json, bool& value) { value = json.get<bool>(); }
template <class Integer>
void Read(const Json& json, Integer& value) {
    // get would silently cut 1.5 to 1, so anything but an integer is refused first.
    if (!json.is_number_integer()) throw std::runtime_error("a number is missing");
    value = json.get<Integer>();
}
template <class Element>
void Read(const Json& json, std::optional<std::vector<Element>>& list) {
    if (json.is_null()) return;
    if (!json.is_array()) throw std::runtime_error("a list is missing");
    list.emplace();
    for (const Json& element : json) Read(element, list->emplace_back());
}
void Read(const Json& json, std::optional<std::map<int32_t, int32_t>>& map) {
    if (json.is_null()) return;
    if (!json.is_object()) throw std::runtime_error("a map is missing");
    map.emplace();
    for (const auto& [key, count] : json.items()) {
        int32_t id = 0;
        if (!engine::FromText(key, id)) throw std::runtime_error("an id is no number");
        Read(count, (*map)[id]);
    }
}

}  // namespace

SaveLoadData SaveLoadData::ForNewAccount() {
    SaveLoadData record;
    record.PreviousItemNumList.emplace();
    record.PrevCharaDataIdList.emplace();
    record.PrevEquipDataIdList.emplace();
    record.LastSawChatChannel = -1;
    record.LastFollowerIdList.emplace();
    return record;
}

void SaveLoadData::ForgetWrongClock(int64_t now) {
    // With now at 100, a time of 150 becomes 100 and 80 stays. LastSawChatPostId isn't a time and
    // is left alone.
    for (int64_t* time : {&LastSawNotificationTime, &LastSawGlobalChatTime, &LastWithdrawFromGuildTime,
                          &LastReceivedLoginBonusTime})
        *time = std::min(*time, now);
}

std::string SaveLoadData::ToJson() const {
    Json json = Json::object();
    VisitMembers(*this, [&](const char* key, const auto& value) { Write(json, key, value); });
    return json.dump();
}

SaveLoadData SaveLoadData::FromJson(std::string_view text) {
    const Json json = Json::parse(text);
    // Texts such as [] or 5 are valid JSON, too, and get past parse.
    if (!json.is_object()) throw std::runtime_error("no record");
    SaveLoadData record;
    VisitMembers(record, [&](const char* key, auto& value) {
        if (const auto found = json.find(key); found != json.end()) Read(*found, value);
    });
    return record;
}

}  // namespace game
