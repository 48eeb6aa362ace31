#include "localserver/Accounts.h"

#include <google/protobuf/io/tokenizer.h>
#include <google/protobuf/text_format.h>

#include <cerrno>
#include <regex>

#include "engine/base/Log.h"
#include "engine/system/Files.h"

namespace game::localserver {

using google::protobuf::Message;
using google::protobuf::TextFormat;

namespace {

// What the parser finds in a file, for the log.
class Findings : public google::protobuf::io::ErrorCollector {
public:
    void AddError(int line, google::protobuf::io::ColumnNumber, const std::string& message) override {
        Keep(mistake, line, message);
    }
    void AddWarning(int line, google::protobuf::io::ColumnNumber, const std::string& message) override {
        Keep(unknown, line, message);
    }
    std::string mistake, unknown;  // the first of each

private:
    static void Keep(std::string& first, int line, const std::string& message) {
        if (first.empty()) first = engine::Format("line {0}: {1}", line + 1, message);
    }
};

// Earlier versions of the game set a player's record aside when it has a field that they don't know, but they
// ignore comments. So the store's orders, which those versions don't know, are written in a comment that
// begins with this.
constexpr std::string_view Comment = "\n#+ ";

std::string Print(const Message& record, bool isOneLine = false) {
    TextFormat::Printer printer;
    printer.SetUseUtf8StringEscaping(true);
    printer.SetSingleLineMode(isOneLine);
    std::string text;
    printer.PrintToString(record, &text);
    return text;
}

std::string PrintPlayer(const Msg::PlayerData& player) {
    if (player.internal_untold_order_list().empty() && player.internal_delivered_order_list().empty())
        return Print(player);
    Msg::PlayerData record = player, orders;
    record.mutable_internal_untold_order_list()->Swap(orders.mutable_internal_untold_order_list());
    record.mutable_internal_delivered_order_list()->Swap(orders.mutable_internal_delivered_order_list());
    return engine::Format("{0}{1}{2}\n", Print(record), Comment, Print(orders, /*isOneLine=*/true));
}

// Reads `text` into `record`, and passes over fields that this version doesn't know; `unknown` names the
// first of them. Returns why the record can't be read at all; empty when it can.
std::string Parse(std::string text, Message& record, std::string& unknown) {
    static const std::regex newName(R"re(.*Unknown enumeration value of "(\w+)" for field "(\w+)".*)re");
    for (size_t at = 0; (at = text.find(Comment, at)) != text.npos;) text.erase(at + 1, Comment.size() - 1);
    TextFormat::Parser parser;
    parser.AllowUnknownField(true);
    for (;;) {
        Findings found;
        parser.RecordErrorsTo(&found);
        const bool isRead = parser.ParseFromString(text, &record);
        if (unknown.empty()) unknown = found.unknown;
        if (isRead) return "";
        // The parser stops at an enumeration's value that it doesn't know. So the field is cut out, and the
        // rest read again.
        std::smatch names;
        if (!std::regex_match(found.mistake, names, newName)) return found.mistake;
        std::string rest = std::regex_replace(
            text, std::regex("\\b" + names[2].str() + "\\s*:\\s*" + names[1].str() + "\\b"), "");
        if (rest == text) return found.mistake;
        if (unknown.empty()) unknown = found.mistake;
        text = std::move(rest);
    }
}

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
    std::string unknown, damage = Parse(text, record, unknown);
    if (damage.empty() && !mayBeEmpty && record.ByteSizeLong() == 0) damage = "it is empty";
    if (damage.empty()) {
        if (unknown.empty()) return true;
        // The unknown fields will be missing when the record is next written, so a copy is kept.
        const auto copy = engine::Files::NameAside(file, ".copy");
        if (!engine::Files::Write(copy, text)) {
            TellDiskError(errno);
            return false;
        }
        engine::Log::Warning("{0} holds what this version doesn't know ({1}). It is kept as {2}.",
                             file.string(), unknown, copy.string());
        return true;
    }
    // The damaged file is renamed, not deleted: the player's progress may be saved from it.
    const auto aside = engine::Files::NameAside(file, ".damaged");
    std::filesystem::rename(file, aside, error);
    if (error) {
        TellDiskError(error.value());
        return false;
    }
    engine::Log::Error("{0} can't be read ({1}). It is set aside as {2}.", file.string(), damage,
                       aside.string());
    if (listener_.onDamage) listener_.onDamage(aside);
    record.Clear();
    text.clear();
    return true;
}

int Accounts::Write(const std::filesystem::path& file, std::string text, std::string& written) {
    if (text == written) return 0;
    if (!engine::Files::Write(file, text)) return errno;
    written = std::move(text);
    isRefused_ = false;
    return 0;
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

bool Accounts::Save(int64_t vobId, bool isAskedFor) {
    const auto open = accounts_.find(vobId);
    if (folder_.empty() || open == accounts_.end()) return true;
    Account& account = open->second;
    const bool wasRefused = isRefused_;
    int error = Write(FileOf(vobId), PrintPlayer(account.player), account.playerText);
    if (const int second = Write(FileOf(vobId, GuildEnding), Print(account.guild), account.guildText))
        error = second;
    if (error == 0) return true;
    isRefused_ = true;
    if (isAskedFor || !wasRefused) TellDiskError(error);
    return false;
}

}  // namespace game::localserver
