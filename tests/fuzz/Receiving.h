#pragma once

#include <google/protobuf/message.h>

#include <cstdint>
#include <string_view>

#include "data/protocol/MsgHelper.h"
#include "data/protocol/Packages.h"
#include "data/protocol/Player.h"
#include "data/protocol/schema/PlayerData.pb.h"

// What a client does with bytes that it received: cut and join them, log the messages, and take what they say
// of the player. The bytes are steps, each with a first byte that says what it is:
//
//     even   the rest is received as it stands
//     odd    two bytes of length, two of type, a place and a change of the header, then a message's content,
//            which is sent properly and damaged at that place
inline void ReceiveAnything(game::Player& player, std::string_view input) {
    player.Reset();
    game::PackageReader reader;
    const auto receive = [&](std::string_view bytes) {
        game::PackageReader::Result result = reader.Receive(bytes);
        while (result.error != game::GameConnectionError::ReceivedDataIsCorrupt) {
            result = reader.Next();
            if (!result.message && result.error == game::GameConnectionError::NoError) return;
            if (!result.message) continue;
            const google::protobuf::Message& message = *result.message;
            game::MsgHelper::DumpMsg(message, true);
            if (const auto* data = message.GetDescriptor()->FindFieldByName("sync_data"))
                player.UpdateDirtyData(
                    static_cast<const Msg::PlayerData&>(message.GetReflection()->GetMessage(message, data)),
                    game::SyncType::All, false);
            player.HandleMsg(message);
            for (const auto& component : player.ComponentList()) component->HandleMsg(message);
        }
        reader.Clear();  // as the next connection begins
    };

    const auto number = [&](size_t offset) {
        return static_cast<uint8_t>(input[offset]) | static_cast<uint8_t>(input[offset + 1]) << 8;
    };
    while (input.size() >= 7) {
        if (input[0] % 2 == 0) return receive(input.substr(1));
        const size_t length = number(1);
        const int32_t type = number(3);
        const uint8_t place = input[5], change = input[6];
        std::string stream;
        game::CutIntoPackages(input.substr(7, length), type, [&](std::string package) { stream += package; });
        stream[place % stream.size()] ^= static_cast<char>(change);
        receive(stream);
        input.remove_prefix(std::min(7 + length, input.size()));
    }
}
