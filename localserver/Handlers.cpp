/*
 * Turns a request of whatever type into its complete answer, by protobuf reflection. Answer
 * creates the reply with MakeAnswer, brings the player's record up to the present, lets the
 * request's handler work on it, and undoes that work on a refusal. WriteSyncData comes last and
 * sends the differences between the record and the client's copy, so changes by timed updates,
 * handlers and follow-ups reach the client in the same way.
 */
#include "localserver/Handlers.h"

#include <optional>

#include "data/protocol/MsgHelper.h"
#include "localserver/Changes.h"

namespace game::localserver {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using google::protobuf::Reflection;

namespace {

// Widens four kinds of number to one type, so that an int32 in the request can fill an enum in the
// answer. Other kinds, such as strings, give no value.
std::optional<int64_t> NumberOf(const Message& message, const FieldDescriptor* field) {
    const Reflection& read = *message.GetReflection();
    switch (field->cpp_type()) {
        case FieldDescriptor::CPPTYPE_INT32:
            return read.GetInt32(message, field);
        case FieldDescriptor::CPPTYPE_INT64:
            return read.GetInt64(message, field);
        case FieldDescriptor::CPPTYPE_BOOL:
            return read.GetBool(message, field);
        case FieldDescriptor::CPPTYPE_ENUM:
            return read.GetEnumValue(message, field);
        default:
            return {};
    }
}

// Most answers repeat fields of their request.
void CopySharedFields(const Message& request, Message& answer) {
    const Reflection& write = *answer.GetReflection();
    for (int i = 0; i < answer.GetDescriptor()->field_count(); ++i) {
        const FieldDescriptor* to = answer.GetDescriptor()->field(i);
        // Fields are matched by name alone; their types may differ. A number in the answer becomes
        // 0 if the request's field of that name is no number.
        const FieldDescriptor* from = request.GetDescriptor()->FindFieldByName(to->name());
        if (!from || from->is_repeated() || to->is_repeated()) continue;
        const auto number = NumberOf(request, from);
        switch (to->cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                write.SetInt32(&answer, to, static_cast<int32_t>(number.value_or(0)));
                break;
            case FieldDescriptor::CPPTYPE_INT64:
                write.SetInt64(&answer, to, number.value_or(0));
                break;
            case FieldDescriptor::CPPTYPE_BOOL:
                write.SetBool(&answer, to, number.value_or(0));
                break;
            case FieldDescriptor::CPPTYPE_ENUM:
                write.SetEnumValue(&answer, to, static_cast<int>(number.value_or(0)));
                break;
            case FieldDescriptor::CPPTYPE_STRING:
                if (from->cpp_type() == FieldDescriptor::CPPTYPE_STRING)
                    write.SetString(&answer, to, request.GetReflection()->GetString(request, from));
                break;
            default:
                break;
        }
    }
}

void SetResult(Message& answer, Msg::ResultCode result) {
    if (const FieldDescriptor* field = answer.GetDescriptor()->FindFieldByName("result"))
        answer.GetReflection()->SetEnumValue(&answer, field, result);
}

}  // namespace

// The order counts: timed updates and follow-ups run in the order in which they were added, and a
// later handler for the same request type replaces the earlier one.
Handlers::Handlers() {
    AddAchievementHandlers(*this);
    AddArenaHandlers(*this);
    AddBattleHandlers(*this);
    AddCharaHandlers(*this);
    AddChatHandlers(*this);
    AddDeckHandlers(*this);
    AddDungeonHandlers(*this);
    AddGachaHandlers(*this);
    AddGrowthHandlers(*this);
    AddGuildHandlers(*this);
    AddItemHandlers(*this);
    AddLoginBonusHandlers(*this);
    AddMailHandlers(*this);
    AddMissionHandlers(*this);
    AddProfileHandlers(*this);
    AddQuestHandlers(*this);
    AddShopHandlers(*this);
    AddSocialHandlers(*this);
    AddTitanHandlers(*this);
    AddTownHandlers(*this);
    AddTownTaskHandlers(*this);
}

MessagePointer MakeAnswer(const Message& request, Msg::ResultCode result) {
    const Message* type = MsgHelper::GetMsgParser(MsgHelper::GetReplyMsgTypeValue(request));
    if (!type) return nullptr;
    MessagePointer answer(type->New());
    CopySharedFields(request, *answer);
    // Follows the copying, so that a request's own `result` field can't overwrite this one.
    SetResult(*answer, result);
    return answer;
}

void WriteSyncData(Call& call, Message& answer) {
    const FieldDescriptor* field = answer.GetDescriptor()->FindFieldByName("sync_data");
    // The client's copy stays as it was, so the changes wait for the next answer that has the
    // field.
    if (!field) return;
    auto& changes = static_cast<Msg::PlayerData&>(*answer.GetReflection()->MutableMessage(&answer, field));
    changes.Clear();
    WriteChanges(call.clientCopy, call.player, changes);
    changes.set_server_time(call.now);
    // Must follow WriteChanges, which needs the old copy to find the differences.
    call.clientCopy = call.player;
}

void Handlers::RunTimedUpdates(Call& call) const {
    for (const auto& update : timedUpdates_) update(call);
}

MessagePointer Handlers::Answer(Call& call, const Message& request) const {
    MessagePointer answer = MakeAnswer(request, Msg::Success);
    // Leaves before the timed updates, so a message without an answer doesn't touch the record.
    if (!answer) return nullptr;
    RunTimedUpdates(call);
    // Taken after the timed updates: a refusal undoes what the handler did, but not what passing
    // time has brought.
    const Msg::PlayerData before = call.player;
    const Msg::GetGuildDetailInfoAns guildBefore = call.guild;
    // Without a handler the Success from above stands, and no follow-ups run.
    if (const auto handler = handlers_.find(request.GetDescriptor()); handler != handlers_.end()) {
        const Msg::ResultCode result = handler->second(call, request, *answer);
        if (result == Msg::Success) {
            for (const auto followUp : followUps_) followUp(call, request, *answer);
        } else {
            call.player = before;
            call.guild = guildBefore;
            // Starts afresh, because the handler may have filled parts of the answer before it
            // refused.
            answer = MakeAnswer(request, result);
        }
    }
    WriteSyncData(call, *answer);
    return answer;
}

}  // namespace game::localserver
