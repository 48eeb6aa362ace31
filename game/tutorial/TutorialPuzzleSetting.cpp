/*
 * Reads a battle script from JSON into TutorialPuzzleSetting. Parse starts the conversion, and the
 * from_json overloads call one another through the library: a setting reads its turns, a turn its
 * commands and drops, a command its talk pages. Each key is optional, and a new field needs its
 * own line here or it is silently left at its default.
 */
#include "game/tutorial/TutorialPuzzleSetting.h"

#include "game/tutorial/TalkActionJson.h"

namespace game {

using Command = TutorialPuzzleSetting::Command;
using DropData = TutorialPuzzleSetting::DropData;
using TurnAction = TutorialPuzzleSetting::TurnAction;

void from_json(const nlohmann::json& json, Command& command) {
    // value() falls back only when the key is missing; a value of the wrong type still throws.
    command.Timing = json.value("Timing", "");
    command.Message = json.value("Message", std::vector<TalkAction>());
    command.Position = json.value("Position", 0.f);
    command.IsClose = json.value("IsClose", false);
}

void from_json(const nlohmann::json& json, DropData& drop) {
    drop.Column = json.value("Column", 0);
    drop.Drop = json.value("Drop", std::vector<int32_t>());
}

void from_json(const nlohmann::json& json, TurnAction& turn) {
    turn.CommandSet = json.value("CommandSet", std::vector<Command>());
    turn.LinkTarget = json.value("LinkTarget", std::vector<int32_t>());
    turn.DropSet = json.value("DropSet", std::vector<DropData>());
}

void from_json(const nlohmann::json& json, TutorialPuzzleSetting& setting) {
    setting.Chara1 = json.value("Chara1", 0);
    setting.Chara2 = json.value("Chara2", 0);
    setting.AreaId = json.value("AreaId", 0);
    setting.QuestId = json.value("QuestId", 0);
    setting.WaveId = json.value("WaveId", 0);
    setting.Charas = json.value("Charas", std::vector<int32_t>());
    setting.EnemyAp = json.value("EnemyAp", std::vector<int32_t>());
    setting.AllowSkill = json.value("AllowSkill", false);
    setting.Turns = json.value("Turns", std::vector<TurnAction>());
    setting.Layout = json.value("Layout", std::vector<int32_t>());
    setting.ShowItem = json.value("ShowItem", false);
    setting.EndWave = json.value("EndWave", Command());
}

// The text "{}" is a valid script with QuestId 0 and no turns. Broken JSON throws in parse, a
// wrong type, such as a string for QuestId, in get.
TutorialPuzzleSetting TutorialPuzzleSetting::Parse(std::string_view json) {
    return nlohmann::json::parse(json).get<TutorialPuzzleSetting>();
}

}  // namespace game
