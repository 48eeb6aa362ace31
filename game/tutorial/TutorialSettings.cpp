/*
 * Turns the JSON text assets under "Asset/Tutorial/" into the tutorial's structs. Read fetches an
 * asset's text, Load parses it into the type that its caller names, and the functions of
 * TutorialSettings choose that type. Exceptions from parsing or conversion end here as a log entry
 * and an empty result. Puzzles have a parser of their own, so LoadPuzzle repeats Load's steps
 * around it.
 */
#include "game/tutorial/TutorialSettings.h"

#include <nlohmann/json.hpp>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Assets.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/tutorial/TalkActionJson.h"

namespace game {

using nlohmann::json;

// The member names listed here are also the keys in the files, so renaming a member changes the
// key that is read. A key of the wrong type isn't replaced by the default, but throws.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TutorialContent, Step, SubStep, Type, JsonName)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TutorialScenarioSetting, ScenarioId, Additive)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(ParamArray, ParamType, Params)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TutorialQuestSetting, Scene, Chara1, Chara2, PosY, FingerX,
                                                FingerY, TargetTransform, Message, CallObject, CallFunc,
                                                CallParams, AreaId, QuestId, Delay)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(TutorialAchievement, Scene, PosY, TargetTransform,
                                                TargetBuilding, TargetPlace, Message)

void from_json(const json& file, TutorialBuildingSetting& setting) {
    // The inherited fields are read by the base's own conversion, from the same JSON object.
    // Without this step the talk would keep its defaults.
    static_cast<TutorialQuestSetting&>(setting) = file.get<TutorialQuestSetting>();
    setting.NoFinger = file.value("NoFinger", false);
    setting.TargetBuilding = file.value("TargetBuilding", 0);
    setting.TargetPlace = file.value("TargetPlace", 0);
    setting.IsFocus = file.value("IsFocus", false);
}

// Numbers pass through as text, while a building's name becomes its enumeration number in decimal.
// A name that BuildingType_Parse doesn't know leaves `type` at UnknownBuildingType, and so does a
// ParamType that isn't listed here.
std::string ParamArray::Value() const {
    if (ParamType == "null") return "";
    if (ParamType == "System.Int32" || ParamType == "System.UInt16") return Params;
    Msg::BuildingType type = Msg::UnknownBuildingType;
    if (ParamType == "Msg.BuildingType") Msg::BuildingType_Parse(Params, &type);
    return std::to_string(type);
}

namespace {

std::optional<std::string> Read(const std::string& name) {
    const auto file = engine::Assets::Load<engine::TextAsset>("Asset/Tutorial/" + name);
    // An asset that exists but is empty gives an empty string instead, which json::parse rejects,
    // so Load reports it as unreadable and not as missing.
    if (!file) return {};
    return std::string(file->bytes.begin(), file->bytes.end());
}

template <class Setting>
std::optional<Setting> Load(const std::string& name) {
    const auto text = Read(name);
    try {
        if (text) return json::parse(*text).get<Setting>();
        engine::Log::Error("The tutorial's file \"{0}\" is missing", name);
    } catch (const std::exception& error) {
        engine::Log::Error("The tutorial's file \"{0}\" can't be read: {1}", name, error.what());
    }
    return {};
}

}  // namespace

namespace TutorialSettings {

std::vector<TutorialContent> LoadAll() {
    // The whole file is converted before "Tutorials" is looked up, so one malformed entry under
    // another key also leaves the list empty.
    const auto file = Load<std::map<std::string, std::vector<TutorialContent>>>("Tutorial");
    return file && file->contains("Tutorials") ? file->at("Tutorials") : std::vector<TutorialContent>();
}
std::optional<TutorialScenarioSetting> LoadScenario(const std::string& name) {
    return Load<TutorialScenarioSetting>(name);
}
std::optional<TutorialPuzzleSetting> LoadPuzzle(const std::string& name) {
    const auto text = Read(name);
    try {
        if (text) return TutorialPuzzleSetting::Parse(*text);
        engine::Log::Error("The tutorial's battle \"{0}\" is missing", name);
    } catch (const std::exception& error) {
        engine::Log::Error("The tutorial's battle \"{0}\" can't be read: {1}", name, error.what());
    }
    return {};
}
std::optional<TutorialQuestSetting> LoadQuest(const std::string& name) {
    return Load<TutorialQuestSetting>(name);
}
std::optional<TutorialBuildingSetting> LoadBuilding(const std::string& name) {
    return Load<TutorialBuildingSetting>(name);
}
std::optional<TutorialAchievement> LoadAchievement(int32_t achievementId) {
    const std::string name = engine::Format("TutorialAchievement_{0}", achievementId);
    // Asked first because Load would log a missing file as an error, while an achievement without
    // a lesson is passed over silently.
    return engine::Assets::Has<engine::TextAsset>("Asset/Tutorial/" + name) ? Load<TutorialAchievement>(name)
                                                                            : std::nullopt;
}

}  // namespace TutorialSettings

}  // namespace game
