#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/tutorial/TutorialPuzzleSetting.h"

namespace game {

// The tutorial is written in the files of "Asset/Tutorial/": "Tutorial" lists its steps in their order, and
// each names a file that says what happens in it. Values that are missing in a file keep their defaults.

enum class TutorialType : int32_t {
    None = 0,      // passed over: the first part of a step that begins within the one before
    Scenario = 1,  // a story
    Puzzle = 2,    // a battle; its file is a TutorialPuzzleSetting
    Building = 3,  // a talk in the town, which may point at a building
    Quest = 4,     // a talk on the quests' map
    InputName = 5,
    Gacha = 6,
    Cycle = 7,  // a notice
    Chara = 8,
    Blank = 9,  // waits for a tap
    Last = 10,
    Intro = 11,
};

struct TutorialContent {
    int32_t Step = 0;     // the server's number for it; 101: after the tutorial
    int32_t SubStep = 0;  // from 1
    TutorialType Type = TutorialType::Blank;
    std::string JsonName;
};

struct TutorialScenarioSetting {
    int32_t ScenarioId = 0;
    bool Additive = false;  // over the present scene
};

// One argument of a method that a talk calls.
struct ParamArray {
    std::string ParamType;  // "null", "System.Int32", "System.UInt16" or "Msg.BuildingType"
    std::string Params;     // a number, or a building's name

    std::string Value() const;  // as Component::Call takes it
};

// A talk, and the method that is called at its end. With an object to call, a finger points at the target,
// and only a tap there ends the talk.
struct TutorialQuestSetting {
    std::string Scene;
    int32_t Chara1 = 0;  // the speaker stands on the left below 1, else on the right
    int32_t Chara2 = 0;
    float PosY = 0;  // the height of his box
    float FingerX = 0, FingerY = 0;
    std::string TargetTransform;  // the object that the finger points at
    std::vector<TalkAction> Message;
    std::string CallObject, CallFunc;
    std::vector<ParamArray> CallParams;
    int32_t AreaId = 0, QuestId = 0;  // where the quests' map opens
    float Delay = 0;                  // seconds, of the kind Chara
};

struct TutorialBuildingSetting : TutorialQuestSetting {
    bool NoFinger = false;
    int32_t TargetBuilding = 0, TargetPlace = 0;
    bool IsFocus = false;  // the camera moves to the target first
};

// The lesson of an achievement, which is shown when the player taps its link for the first time.
struct TutorialAchievement {
    std::string Scene;
    float PosY = 0;
    std::string TargetTransform;
    int32_t TargetBuilding = 0, TargetPlace = 0;  // below 0: the camera stays
    std::vector<TalkAction> Message;
};

// Reads the tutorial's files by their names. None when a file is missing or can't be read, which is logged.
namespace TutorialSettings {

std::vector<TutorialContent> LoadAll();
std::optional<TutorialScenarioSetting> LoadScenario(const std::string& name);
std::optional<TutorialPuzzleSetting> LoadPuzzle(const std::string& name);
std::optional<TutorialQuestSetting> LoadQuest(const std::string& name);
std::optional<TutorialBuildingSetting> LoadBuilding(const std::string& name);
std::optional<TutorialAchievement> LoadAchievement(int32_t achievementId);

}  // namespace TutorialSettings

}  // namespace game
