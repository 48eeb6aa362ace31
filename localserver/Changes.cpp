/*
 * Compares two states of a player's data and writes the difference into a third message, using
 * protobuf reflection so that fields needn't be named here. WriteChanges goes through the
 * top-level fields: single records are compared and copied there, while each list goes to a
 * ListChanges of its own. That class looks up the list's key and deletion marker in Lists and
 * matches old and new entries by key. Whatever is written passes through MarkChanged last, since
 * copying would overwrite the flag.
 */
#include "localserver/Changes.h"

#include <google/protobuf/descriptor.h>

#include <map>
#include <optional>
#include <string>

#include "data/playerdata/Records.h"
#include "data/protocol/schema/PlayerData.pb.h"

namespace game::localserver {

using google::protobuf::Descriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace {

// For each list of the player's data, the field with an entry's key, and the one that marks it as deleted.
constexpr MirrorNames Lists[] = {
    PlayerBuffShadow::Names,
    CharaDataShadow::Names,
    EquipDataShadow::Names,
    DeckShadow::Names,
    QuestAchievedDataShadow::Names,
    ItemDataShadow::Names,
    DailyFreeGachaRecordShadow::Names,
    BuildingDataShadow::Names,
    MailDataShadow::Names,
    AchievementDataShadow::Names,
    EventShopRecordShadow::Names,
    EventGachaRecordShadow::Names,
    ConditionShopRecordShadow::Names,
    DailyDungeonRecordShadow::Names,
    LoginBonusRecordShadow::Names,
    EventDungeonRecordShadow::Names,
    EventDungeonAreaRecordShadow::Names,
    DailyMissionRecordShadow::Names,
    SimpleSocialPlayerDataShadow::Names,
    BlockedPlayerDataShadow::Names,
    GuildPostShadow::Names,
    PvpLogShadow::Names,
    {"EventGacha", "id", "deleted"},
    {"EventShop", "id", "deleted"},
    {"Announcement", "id", "deleted"},
    {"DailyDungeon", "area_id", nullptr},
    {"EventDungeon", "area_id", nullptr},
};

// Compares the message's short name, without its package. A list whose type isn't in the table
// gets nullptr, and Write then treats it as one that only grows.
const MirrorNames* FindList(const Descriptor& type) {
    for (const MirrorNames& list : Lists)
        if (type.name() == list.message) return &list;
    return nullptr;
}

// Sets one bit for each field except the flag itself, at the field's number less one: fields 1, 2
// and 4 give 1 + 2 + 8 = 11. The bits must fit an int32_t, so the numbers have to stay within 1 to
// 32. Messages without a dirty_flag are left as they are.
void MarkChanged(Message& record) {
    const Descriptor& type = *record.GetDescriptor();
    const FieldDescriptor* flag = type.FindFieldByName("dirty_flag");
    if (!flag) return;
    int32_t bits = 0;
    for (int i = 0; i < type.field_count(); ++i)
        if (type.field(i) != flag) bits |= 1 << (type.field(i)->number() - 1);
    record.GetReflection()->SetInt32(&record, flag, bits);
}

// Widens both kinds of key to 64 bits, so that one map serves all lists. A key field must be an
// int32 or an int64, as reflection aborts when the getter doesn't fit the field's type.
int64_t KeyOf(const Message& entry, const FieldDescriptor* key) {
    return key->cpp_type() == FieldDescriptor::CPPTYPE_INT32 ? entry.GetReflection()->GetInt32(entry, key)
                                                             : entry.GetReflection()->GetInt64(entry, key);
}

class ListChanges {
public:
    ListChanges(const Msg::PlayerData& before, const Msg::PlayerData& after, Msg::PlayerData& changes,
                const FieldDescriptor* list)
        : before_(before), after_(after), changes_(changes), list_(list), type_(*list->message_type()) {}

    // Remembers the old entries as bytes by key, then strikes out those that still exist; what
    // remains in the map was removed. With old keys 1, 2, 3 and new keys 2 (changed), 3, 4, it
    // writes 2 and 4 whole and then a marker for 1. A mere change of order writes nothing.
    void Write() {
        const MirrorNames* names = FindList(type_);
        const FieldDescriptor* key = names ? type_.FindFieldByName(names->key) : nullptr;
        const int oldCount = reflection_.FieldSize(before_, list_);
        std::map<int64_t, std::string> old;
        for (int i = 0; key && i < oldCount; ++i) {
            const Message& entry = reflection_.GetRepeatedMessage(before_, list_, i);
            old[KeyOf(entry, key)] = entry.SerializeAsString();
        }
        // In lists without a key, entries are only ever added at the end.
        for (int i = key ? 0 : oldCount; i < reflection_.FieldSize(after_, list_); ++i) {
            const Message& entry = reflection_.GetRepeatedMessage(after_, list_, i);
            if (key) {
                const auto same = old.find(KeyOf(entry, key));
                const bool isNew = same == old.end() || same->second != entry.SerializeAsString();
                // Has to come before the check below: an unchanged entry left in the map would be
                // reported as removed.
                if (same != old.end()) old.erase(same);
                if (!isNew) continue;
            }
            Add().CopyFrom(entry);
            MarkChanged(*last_);
        }
        // Removals can't be told for lists without a key or a marker, such as DailyDungeon.
        if (!names || !names->deleted) return;
        for (const auto& [gone, bytes] : old) WriteRemoved(gone, key, type_.FindFieldByName(names->deleted));
    }

private:
    Message& Add() { return *(last_ = reflection_.AddMessage(&changes_, list_)); }

    // Writes an entry that holds little more than its key. MarkChanged still sets the bits of all
    // its fields, the empty ones too.
    void WriteRemoved(int64_t id, const FieldDescriptor* key, const FieldDescriptor* deleted) {
        Message& entry = Add();
        if (key->cpp_type() == FieldDescriptor::CPPTYPE_INT32) {
            entry.GetReflection()->SetInt32(&entry, key, static_cast<int32_t>(id));
        } else {
            entry.GetReflection()->SetInt64(&entry, key, id);
        }
        // A marker that is a number means "deleted" when it is 0, which it is already.
        if (deleted->cpp_type() == FieldDescriptor::CPPTYPE_BOOL)
            entry.GetReflection()->SetBool(&entry, deleted, true);
        MarkChanged(entry);
    }

    const Msg::PlayerData &before_, &after_;
    Msg::PlayerData& changes_;
    const FieldDescriptor* list_;
    const Descriptor& type_;
    const Reflection& reflection_ = *Msg::PlayerData::GetReflection();
    Message* last_ = nullptr;
};

}  // namespace

void WriteChanges(const Msg::PlayerData& before, const Msg::PlayerData& after, Msg::PlayerData& changes) {
    const Reflection& reflection = *Msg::PlayerData::GetReflection();
    const Descriptor& type = *Msg::PlayerData::descriptor();
    for (int i = 0; i < type.field_count(); ++i) {
        const FieldDescriptor* field = type.field(i);
        if (!field->message_type()) continue;
        if (field->is_repeated()) {
            ListChanges(before, after, changes, field).Write();
            continue;
        }
        const Message& record = reflection.GetMessage(after, field);
        // For a record that isn't set, GetMessage returns the default one, so a missing record and
        // an empty one count as equal.
        if (record.SerializeAsString() == reflection.GetMessage(before, field).SerializeAsString()) continue;
        Message& changed = *reflection.MutableMessage(&changes, field);
        changed.CopyFrom(record);
        MarkChanged(changed);
    }
}

}  // namespace game::localserver
