#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <string>

#include "data/protocol/schema/PlayerData.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"

namespace game::localserver {

// The players' records, each in a text file of its own that can be read and edited while nobody plays.
class Accounts {
public:
    struct Listener {
        // Why the disk refuses, as in errno.
        std::function<void(int error)> onDiskError;
        // A file couldn't be read. What it held begins anew, and it is kept under this name.
        std::function<void(const std::filesystem::path& aside)> onDamage;
    };
    // Without a folder they are forgotten with the server.
    explicit Accounts(std::filesystem::path folder, Listener listener = {})
        : folder_(std::move(folder)), listener_(std::move(listener)) {}

    // Reads an account, or begins a new one. False while the disk can't give one that is there; its files
    // stay as they are.
    bool Open(int64_t vobId, int64_t now);
    // The player's record; a new player's, which is never written, while the account can't be opened.
    Msg::PlayerData& Get(int64_t vobId, int64_t now);
    // The guild of an open account, as far as the player has changed it; see Guilds.h.
    Msg::GetGuildDetailInfoAns& Guild(int64_t vobId) { return accounts_.at(vobId).guild; }
    // False when the disk refuses. What has changed then waits in memory for the next time. The listener
    // hears of it whenever the player has asked for something, and otherwise once.
    bool Save(int64_t vobId, bool isAskedFor = true);

private:
    struct Account {
        Msg::PlayerData player;
        Msg::GetGuildDetailInfoAns guild;
        std::string playerText, guildText;  // what the files hold
    };
    std::filesystem::path FileOf(int64_t vobId, const char* ending = ".txt") const;
    // False when it is there and can't be had now. What is damaged is set aside, and the record stays empty.
    // Of what only this program doesn't know, a copy is kept.
    bool Read(const std::filesystem::path& file, google::protobuf::Message& record, std::string& text,
              bool mayBeEmpty);
    // 0, or why not, as in errno.
    static int Write(const std::filesystem::path& file, std::string text, std::string& written);
    void TellDiskError(int error) const {
        if (listener_.onDiskError) listener_.onDiskError(error);
    }

    std::filesystem::path folder_;
    Listener listener_;
    bool isRefused_ = false;  // and the listener has heard of it
    std::map<int64_t, Account> accounts_;
    Msg::PlayerData unknown_;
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
