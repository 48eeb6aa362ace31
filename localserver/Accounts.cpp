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

std::filesystem::path Accounts::FileOf(int64_t vobId) const {
    return folder_ / "accounts" / (std::to_string(vobId) + ".txt");
}

Msg::PlayerData& Accounts::Get(int64_t vobId, int64_t now) {
    if (const auto known = players_.find(vobId); known != players_.end()) return known->second;
    Msg::PlayerData& player = players_[vobId];
    if (!folder_.empty()) {
        if (const auto text = engine::Files::Read(FileOf(vobId))) {
            FirstMistake mistake;
            TextFormat::Parser parser;
            parser.RecordErrorsTo(&mistake);
            if (parser.ParseFromString(*text, &player)) return player;
            // Whatever is wrong with it, the player's progress isn't thrown away.
            std::error_code ignored;
            std::filesystem::rename(FileOf(vobId), FileOf(vobId).string() + ".damaged", ignored);
            engine::Log::Error(
                "The record of account {0} can't be read ({1}). It is set aside as {2}.damaged.", vobId,
                mistake.text, FileOf(vobId).string());
        }
    }
    player = NewPlayer(vobId, now);
    return player;
}

void Accounts::Save(int64_t vobId) {
    const auto player = players_.find(vobId);
    if (folder_.empty() || player == players_.end()) return;
    TextFormat::Printer printer;
    printer.SetUseUtf8StringEscaping(true);
    std::string text;
    printer.PrintToString(player->second, &text);
    engine::Files::Write(FileOf(vobId), text);
}

}  // namespace game::localserver
