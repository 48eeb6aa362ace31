#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

#include "data/protocol/schema/PlayerData.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"

namespace game::localserver {

// The players' records, each in a text file of its own that can be read and edited while nobody plays.
class Accounts {
public:
    // Without a folder they are forgotten with the server.
    explicit Accounts(std::filesystem::path folder) : folder_(std::move(folder)) {}

    // A new player's record when there is none yet.
    Msg::PlayerData& Get(int64_t vobId, int64_t now);
    // The player's guild, as far as he has changed it; see Guilds.h.
    Msg::GetGuildDetailInfoAns& Guild(int64_t vobId);
    void Save(int64_t vobId);

private:
    std::filesystem::path FileOf(int64_t vobId, const char* ending = ".txt") const;
    // False when there is none, or when it can't be read and was set aside.
    static bool Read(const std::filesystem::path& file, google::protobuf::Message& record);
    static void Write(const std::filesystem::path& file, const google::protobuf::Message& record);

    std::filesystem::path folder_;
    std::map<int64_t, Msg::PlayerData> players_;
    std::map<int64_t, Msg::GetGuildDetailInfoAns> guilds_;
};

// What everybody begins with.
Msg::PlayerData NewPlayer(int64_t vobId, int64_t now);
// Of that: what the party wears and takes along.
void GiveFirstEquipment(Msg::PlayerData& player, int64_t now);
// What it takes to let each building of the town work once or twice.
void GiveFirstMaterials(Msg::PlayerData& player, int64_t now);
// Of each item that can be used, one or two to try.
void GiveFirstItems(Msg::PlayerData& player, int64_t now);
// A welcome in the present box of who comes for the first time, in the language that he reads.
void GiveFirstMails(Msg::PlayerData& player, int32_t languageId, int64_t now);

}  // namespace game::localserver
