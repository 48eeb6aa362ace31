#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace google::protobuf {
class Message;
}

namespace game {

using MessagePointer = std::shared_ptr<google::protobuf::Message>;

// Which message has which id, and which answer belongs to a request. It all follows from the names in
// MsgType.
class MsgHelper {
public:
    // 0 for what never travels by itself, such as a data record.
    static int32_t GetMsgTypeEnumValue(const google::protobuf::Message& message);
    // An empty message to make others from (New), or none when the client knows no message of that id.
    static const google::protobuf::Message* GetMsgParser(int32_t typeValue);
    // The id of the answer; 0 when the message is no request.
    static int32_t GetReplyMsgTypeValue(const google::protobuf::Message& request);
    // "LevelUpCharaReqType", or the number when the id has no name.
    static std::string GetMsgTypeName(int32_t typeValue);

    // The whole message as lines of text, for the log. With `checkAndShowDirtyMsgOnly` the plain fields of
    // unchanged records and empty lists are left out. Secrets are masked.
    static std::string DumpMsg(const google::protobuf::Message& message, bool checkAndShowDirtyMsgOnly);
    // Local time: "2024/05/01 09:30:05.042".
    static std::string ToDateTimeString(int64_t milliseconds);

    // One message by itself: its id in two bytes, and its content.
    static std::string ConvertMsgToByteArray(int32_t typeValue, const google::protobuf::Message& message);
    static MessagePointer ConvertByteArrayToMsg(std::string_view typeBytes, std::string_view messageBytes);
};

}  // namespace game
