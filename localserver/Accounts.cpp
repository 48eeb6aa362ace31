#include "localserver/Accounts.h"

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <cerrno>

#include "engine/Files.h"
#include "engine/Log.h"

namespace game::localserver {

using google::protobuf::Message;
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

bool Accounts::Read(const std::filesystem::path& file, Message& record, std::string& text, bool mayBeEmpty) {
    std::error_code error;
    auto bytes = engine::Files::Read(file);
    if (!bytes) return std::filesystem::status(file, error).type() == std::filesystem::file_type::not_found;
    text = std::move(*bytes);
    FirstMistake mistake;
    TextFormat::Parser parser;
    parser.RecordErrorsTo(&mistake);
    if (parser.ParseFromString(text, &record) && (mayBeEmpty || record.ByteSizeLong() > 0)) return true;
    if (mistake.text.empty()) mistake.text = "it is empty";
    // Whatever is wrong with it, the player's progress isn't thrown away.
    std::filesystem::rename(file, file.string() + ".damaged", error);
    if (error) return false;
    engine::Log::Error("{0} can't be read ({1}). It is set aside as {0}.damaged.", file.string(),
                       mistake.text);
    record.Clear();
    text.clear();
    return true;
}

bool Accounts::Write(const std::filesystem::path& file, const Message& record, std::string& written) {
    TextFormat::Printer printer;
    printer.SetUseUtf8StringEscaping(true);
    std::string text;
    printer.PrintToString(record, &text);
    if (text == written) return true;
    if (!engine::Files::Write(file, text)) {
        const int error = errno;
        if (!std::exchange(isRefused_, true) && onDiskError_) onDiskError_(error);
        return false;
    }
    isRefused_ = false;
    written = std::move(text);
    return true;
}

bool Accounts::Open(int64_t vobId, int64_t now) {
    if (accounts_.contains(vobId)) return true;
    Account read;
    if (!folder_.empty() &&
        (!Read(FileOf(vobId), read.player, read.playerText, /*mayBeEmpty=*/false) ||
         !Read(FileOf(vobId, GuildEnding), read.guild, read.guildText, /*mayBeEmpty=*/true))) {
        engine::Log::Error("The account {0} can't be read now. Its files stay as they are.", vobId);
        return false;
    }
    if (read.playerText.empty()) read.player = NewPlayer(vobId, now);
    accounts_.emplace(vobId, std::move(read));
    return true;
}

Msg::PlayerData& Accounts::Get(int64_t vobId, int64_t now) {
    return Open(vobId, now) ? accounts_.at(vobId).player : unknown_ = NewPlayer(vobId, now);
}

bool Accounts::Save(int64_t vobId) {
    const auto open = accounts_.find(vobId);
    if (folder_.empty() || open == accounts_.end()) return true;
    Account& account = open->second;
    const bool isWritten = Write(FileOf(vobId), account.player, account.playerText);
    return Write(FileOf(vobId, GuildEnding), account.guild, account.guildText) && isWritten;
}

}  // namespace game::localserver
