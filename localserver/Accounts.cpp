#include "localserver/Accounts.h"

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include "engine/Files.h"
#include "engine/Log.h"

namespace game::localserver {

using google::protobuf::TextFormat;

namespace {

// Keeps the first mistake of a file, for the log.
class FirstMistake : public google::protobuf::io::ErrorCollector {
public:
    void AddError(int line, google::protobuf::io::ColumnNumber, const std::string& message) override {
        if (text.empty()) text = engine::Format("line {0}: {1}", line + 1, message);
    }
    std::string text;
};

}  // namespace

constexpr const char* GuildEnding = ".guild.txt";

std::filesystem::path Accounts::FileOf(int64_t vobId, const char* ending) const {
    return folder_ / "accounts" / (std::to_string(vobId) + ending);
}

bool Accounts::Read(const std::filesystem::path& file, google::protobuf::Message& record) {
    const auto text = engine::Files::Read(file);
    if (!text) return false;
    FirstMistake mistake;
    TextFormat::Parser parser;
    parser.RecordErrorsTo(&mistake);
    if (parser.ParseFromString(*text, &record)) return true;
    // Whatever is wrong with it, the player's progress isn't thrown away.
    std::error_code ignored;
    std::filesystem::rename(file, file.string() + ".damaged", ignored);
    engine::Log::Error("{0} can't be read ({1}). It is set aside as {0}.damaged.", file.string(),
                       mistake.text);
    return false;
}

void Accounts::Write(const std::filesystem::path& file, const google::protobuf::Message& record) {
    TextFormat::Printer printer;
    printer.SetUseUtf8StringEscaping(true);
    std::string text;
    printer.PrintToString(record, &text);
    engine::Files::Write(file, text);
}

Msg::PlayerData& Accounts::Get(int64_t vobId, int64_t now) {
    if (const auto known = players_.find(vobId); known != players_.end()) return known->second;
    Msg::PlayerData& player = players_[vobId];
    if (folder_.empty() || !Read(FileOf(vobId), player)) player = NewPlayer(vobId, now);
    return player;
}

Msg::GetGuildDetailInfoAns& Accounts::Guild(int64_t vobId) {
    if (const auto known = guilds_.find(vobId); known != guilds_.end()) return known->second;
    Msg::GetGuildDetailInfoAns& guild = guilds_[vobId];
    if (!folder_.empty() && !Read(FileOf(vobId, GuildEnding), guild)) guild.Clear();
    return guild;
}

void Accounts::Save(int64_t vobId) {
    if (folder_.empty()) return;
    if (const auto player = players_.find(vobId); player != players_.end())
        Write(FileOf(vobId), player->second);
    if (const auto guild = guilds_.find(vobId); guild != guilds_.end())
        Write(FileOf(vobId, GuildEnding), guild->second);
}

}  // namespace game::localserver
