/*
 * Links each protobuf message type to the number under which it is sent, and turns messages into
 * bytes and back. The links come from comparing names, once, at the first lookup; later lookups
 * read the finished Registry and give 0 or null for what it doesn't hold. Dump is separate from
 * this: it walks through a message by reflection and writes its fields as indented text for people
 * to read.
 */
#include "data/protocol/MsgHelper.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <algorithm>
#include <map>
#include <unordered_map>

#include "data/protocol/ShortName.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/MsgType.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Clock.h"
#include "framework/util/AppLog.h"
#include "framework/util/DateTime.h"

namespace game {

using google::protobuf::Descriptor;
using google::protobuf::EnumValueDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::FileDescriptor;
using google::protobuf::Message;
using google::protobuf::MessageFactory;
using google::protobuf::Reflection;

namespace {

constexpr int32_t FirstClientType = 1000;  // ids below are the servers' own

std::string Lower(std::string text) {
    // The parameter is an unsigned char because tolower is undefined for negative values, which a
    // plain char may have.
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

struct Registry {
    std::unordered_map<const Descriptor*, int32_t> types;
    std::unordered_map<int32_t, const Message*> parsers;
    std::unordered_map<const Descriptor*, int32_t> replies;

    Registry();
};

// Pairs enum values with messages by name, ignoring case. A value FooReqType with a number from
// 1000 on loses its last four letters and finds the message Msg.FooReq. A value without a message
// is logged and left out, so that message can be neither sent nor read.
Registry::Registry() {
    std::map<std::string, const Descriptor*> messages;
    // One message from each schema file is enough to reach the file and all its top-level
    // messages. Messages of a further schema file are found only when the file is added here.
    for (const FileDescriptor* file :
         {Msg::PlayerLoginToLSReq::descriptor()->file(), Msg::PurchaseReq::descriptor()->file(),
          Msg::FollowPlayerReq::descriptor()->file()})
        for (int i = 0; i < file->message_type_count(); ++i)
            messages[Lower(file->message_type(i)->full_name())] = file->message_type(i);

    const auto& values = *Msg::MsgType_descriptor();
    // Collected before the main loop, because a request may stand before its answer in the enum.
    std::map<std::string, int32_t> numbers;
    for (int i = 0; i < values.value_count(); ++i)
        numbers[Lower(values.value(i)->name())] = values.value(i)->number();

    for (int i = 0; i < values.value_count(); ++i) {
        const EnumValueDescriptor& value = *values.value(i);
        // For a name shorter than four letters the subtraction below would wrap around, as sizes
        // are unsigned.
        if (value.number() < FirstClientType || value.name().size() < 4) continue;
        const std::string fullName = "Msg." + value.name().substr(0, value.name().size() - 4);
        const auto message = messages.find(Lower(fullName));
        if (message == messages.end()) {
            AppLog::AddLog(AppLogType::Error,
                           "[Error] {0} can not find {0}  defined in proto type mseesages.", fullName);
            continue;
        }
        const Descriptor* type = message->second;
        types[type] = value.number();
        // The factory owns the prototype and keeps it as long as the program runs, so the plain
        // pointer stays valid.
        parsers[value.number()] = MessageFactory::generated_factory()->GetPrototype(type);

        constexpr std::string_view Request = "reqtype";
        const std::string name = Lower(value.name());
        if (!name.ends_with(Request)) continue;
        // From "fooreqtype" the last seven letters go and "fooanstype" is looked up. Without such
        // a value the request gets no entry, and GetReplyMsgTypeValue gives 0.
        const auto reply = numbers.find(name.substr(0, name.size() - Request.size()) + "anstype");
        if (reply != numbers.end()) replies[type] = reply->second;
    }
}

const Registry& GetRegistry() {
    // Built at the first call; threads that come meanwhile wait for it. As it is constant
    // afterwards, reading needs no lock.
    static const Registry registry;
    return registry;
}

template <class Map, class Key>
typename Map::mapped_type Find(const Map& map, const Key& key) {
    const auto found = map.find(key);
    // The empty value is 0 for numbers and null for parsers. As a message's own type, 0 is
    // unambiguous, because the registered ones start at 1000.
    return found == map.end() ? typename Map::mapped_type{} : found->second;
}

// --- The dump --------------------------------------------------------------------------------------------

bool IsSecret(const FieldDescriptor& field) {
    // Compares the schema's exact names, in whatever message they occur. A field with another name
    // that shall be masked has to be added here.
    return field.name() == "access_token" || field.name() == "validation_code" || field.name() == "device_id";
}

std::string TypeName(const FieldDescriptor& field) {
    if (field.enum_type()) return field.enum_type()->name();
    if (field.message_type()) return field.message_type()->name();
    return field.type_name();
}

// Collects the lines in `text`, with three more spaces for each level. With dirtyOnly_, a message
// whose dirty_flag is 0 loses its own plain values, but the messages inside it are still visited,
// since each is judged by its own flag.
class Dump {
public:
    explicit Dump(bool dirtyOnly) : dirtyOnly_(dirtyOnly) {}

    void Write(const Message& message, const std::string& indent, const std::string& fieldName) {
        const Descriptor& type = *message.GetDescriptor();
        const Reflection& reflection = *message.GetReflection();
        const FieldDescriptor* dirtyFlag = type.FindFieldByName("dirty_flag");
        // A message without a dirty_flag is never clean and is written in full. The field has to
        // be an int32: protobuf ends the program when GetInt32 meets another type.
        const bool clean = dirtyOnly_ && dirtyFlag && reflection.GetInt32(message, dirtyFlag) == 0;
        // An empty indent marks the outermost message, which has no field name. Elements of a list
        // come with an indent but no name, as their index line already introduces them.
        if (indent.empty()) {
            Line(type.name());
        } else if (!clean && !fieldName.empty()) {
            Line(indent, fieldName, ": ", type.name());
        }

        const std::string inner = indent + "   ";
        for (int i = 0; i < type.field_count(); ++i) {
            const FieldDescriptor& field = *type.field(i);
            const std::string name = PropertyName(field.name());
            if (field.is_repeated()) {
                WriteList(message, field, inner, name, clean);
            } else if (field.message_type()) {
                if (reflection.HasField(message, &field)) {
                    Write(reflection.GetMessage(message, &field), inner, name);
                } else if (!dirtyOnly_) {
                    Line(inner, name, ": null");
                }
            } else if (!clean && !(dirtyOnly_ && &field == dirtyFlag)) {
                Line(inner, name, ": ", TypeName(field), "=", Value(message, field, -1));
            }
        }
    }

    std::string text;

private:
    void WriteList(const Message& message, const FieldDescriptor& field, const std::string& indent,
                   const std::string& name, bool clean) {
        const int count = message.GetReflection()->FieldSize(message, &field);
        // A clean message still shows the heading of a list that isn't empty, because the list may
        // hold dirty messages; only its plain elements are left out.
        if (dirtyOnly_ && count == 0) return;
        Line(indent, name, "<", TypeName(field), ">, Count=", std::to_string(count));
        const std::string inner = indent + "   ";
        for (int i = 0; i < count; ++i) {
            if (field.message_type()) {
                Line(inner, "index: ", std::to_string(i));
                Write(message.GetReflection()->GetRepeatedMessage(message, &field, i), inner, {});
            } else if (!clean) {
                Line(inner, Value(message, field, i));
            }
        }
    }

    // Of one element when `index` isn't negative.
    static std::string Value(const Message& message, const FieldDescriptor& field, int index) {
        // Comes before the choice by type, so a masked field shows nothing of its value whatever
        // its type.
        if (IsSecret(field)) return "***";
        const Reflection& read = *message.GetReflection();
        const bool one = index < 0;
        switch (field.cpp_type()) {
            case FieldDescriptor::CPPTYPE_INT32:
                return std::to_string(one ? read.GetInt32(message, &field)
                                          : read.GetRepeatedInt32(message, &field, index));
            case FieldDescriptor::CPPTYPE_INT64: {
                const int64_t value =
                    one ? read.GetInt64(message, &field) : read.GetRepeatedInt64(message, &field, index);
                // Goes by the name alone: a 64-bit field with "Time" in its property name is taken
                // as milliseconds since 1970 and shown as a date.
                const bool isTime = PropertyName(field.name()).find("Time") != std::string::npos;
                return isTime ? MsgHelper::ToDateTimeString(value) : std::to_string(value);
            }
            case FieldDescriptor::CPPTYPE_BOOL:
                return read.GetBool(message, &field) ? "True" : "False";
            case FieldDescriptor::CPPTYPE_FLOAT:
                return engine::Format("{0}", read.GetFloat(message, &field));
            case FieldDescriptor::CPPTYPE_ENUM:
                return ShortName(*field.enum_type(), read.GetEnumValue(message, &field));
            case FieldDescriptor::CPPTYPE_STRING:
                return one ? read.GetString(message, &field) : read.GetRepeatedString(message, &field, index);
            default:
                return {};
        }
    }

    template <class... Parts>
    void Line(const Parts&... parts) {
        ((text += parts), ...);
        text += '\n';
    }

    bool dirtyOnly_;
};

}  // namespace

int32_t MsgHelper::GetMsgTypeEnumValue(const Message& message) {
    return Find(GetRegistry().types, message.GetDescriptor());
}

const Message* MsgHelper::GetMsgParser(int32_t typeValue) { return Find(GetRegistry().parsers, typeValue); }

int32_t MsgHelper::GetReplyMsgTypeValue(const Message& request) {
    return Find(GetRegistry().replies, request.GetDescriptor());
}

std::string MsgHelper::GetMsgTypeName(int32_t typeValue) {
    // Asks the enum itself and not the Registry, so numbers below 1000 get their names too.
    const auto* value = Msg::MsgType_descriptor()->FindValueByNumber(typeValue);
    return value ? value->name() : std::to_string(typeValue);
}

std::string MsgHelper::DumpMsg(const Message& message, bool checkAndShowDirtyMsgOnly) {
    Dump dump(checkAndShowDirtyMsgOnly);
    // The size is that of the whole message, even when only its dirty parts are listed.
    dump.text = engine::Format("---------- {0} msg, byte size={1} ----------\n",
                               message.GetDescriptor()->name(), message.ByteSizeLong());
    dump.Write(message, {}, {});
    return std::move(dump.text);
}

std::string MsgHelper::ToDateTimeString(int64_t milliseconds) {
    // The offset is added before formatting, so the text shows local time. An offset of 7200
    // seconds adds 7,200,000 milliseconds. It is asked for the given moment, not for the present
    // one.
    const int64_t local = milliseconds + engine::Clock::UtcOffsetSeconds(milliseconds) * int64_t{1000};
    return DateTime::Since1970(local).Format("yyyy/MM/dd HH:mm:ss.fff");
}

std::string MsgHelper::ConvertMsgToByteArray(int32_t typeValue, const Message& message) {
    // The type goes first, low byte before high byte: 1000 is 0x03E8 and becomes E8 03. Two bytes
    // hold numbers up to 65535.
    std::string bytes{static_cast<char>(typeValue), static_cast<char>(typeValue >> 8)};
    // Appends, because SerializeToString would replace the two bytes already there.
    message.AppendToString(&bytes);
    return bytes;
}

MessagePointer MsgHelper::ConvertByteArrayToMsg(std::string_view typeBytes, std::string_view messageBytes) {
    if (typeBytes.size() < 2) return nullptr;
    // The reverse: E8 03 gives 232 + 3 * 256 = 1000. Without the unsigned casts, E8 could count as
    // negative and spoil the upper bits.
    const Message* parser =
        GetMsgParser(static_cast<uint8_t>(typeBytes[0]) | static_cast<uint8_t>(typeBytes[1]) << 8);
    if (!parser) return nullptr;
    MessagePointer message(parser->New());
    // Null stands for a type that is too short, one that is unknown, and content that can't be
    // parsed; the caller can't tell them apart by the result.
    if (!message->ParseFromArray(messageBytes.data(), static_cast<int>(messageBytes.size()))) return nullptr;
    return message;
}

}  // namespace game
