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
        // The disk refuses to read or write. `error` is the errno.
        std::function<void(int error)> onDiskError;
        // A file was damaged. Its record begins anew, and the file is kept under the name `aside`.
        std::function<void(const std::filesystem::path& aside)> onDamage;
    };
    // Without a folder the records are lost when the server ends.
    explicit Accounts(std::filesystem::path folder, Listener listener = {})
        : folder_(std::move(folder)), listener_(std::move(listener)) {}

    // Reads an account, or begins a new one. False while the files of an existing account can't be read; they
    // stay as they are.
    bool Open(int64_t vobId, int64_t now);
    // The player's record. While the account can't be opened: that of a new player, which is never saved.
    Msg::PlayerData& Get(int64_t vobId, int64_t now);
    // The guild of an open account, as far as the player has changed it; see Guilds.h.
    Msg::GetGuildDetailInfoAns& Guild(int64_t vobId) { return accounts_.at(vobId).guild; }
    // False when the disk refuses. The changes then stay in memory, and the next call tries to write them
    // again. With `isAskedFor` (a request of the player has caused the change) onDiskError is called for each
    // failure, otherwise only for the first one in a row.
    bool Save(int64_t vobId, bool isAskedFor = true);

private:
    struct Account {
        Msg::PlayerData player;
        Msg::GetGuildDetailInfoAns guild;
        std::string playerText, guildText;  // what the files hold
    };
    std::filesystem::path FileOf(int64_t vobId, const char* ending = ".txt") const;
    // False when the file exists, but can't be read now. A damaged file is set aside, and the record stays
    // empty. If the file has fields that this version of the game doesn't know, a copy of it is kept.
    bool Read(const std::filesystem::path& file, google::protobuf::Message& record, std::string& text,
              bool mayBeEmpty);
    // Returns 0, or the errno of the failure.
    int Write(const std::filesystem::path& file, std::string text, std::string& written);
    void TellDiskError(int error) const {
        if (listener_.onDiskError) listener_.onDiskError(error);
    }

    std::filesystem::path folder_;
    Listener listener_;
    bool isRefused_ = false;  // a Save has failed, the listener was told, and nothing was written since
    std::map<int64_t, Account> accounts_;
    Msg::PlayerData unknown_;
};

// The record that every new player begins with.
Msg::PlayerData NewPlayer(int64_t vobId, int64_t now);
// The parts of NewPlayer that belong to one area of the game each.
void GiveFirstEquipment(Msg::PlayerData& player, int64_t now);  // and some items for battle
void GiveFirstMaterials(Msg::PlayerData& player, int64_t now);  // for each building to work once or twice
void GiveFirstItems(Msg::PlayerData& player, int64_t now);      // a few, to try them
// Puts a welcome into the present box of a player who has no mails yet, in his language.
void GiveFirstMails(Msg::PlayerData& player, int32_t languageId, int64_t now);

}  // namespace game::localserver
