#pragma once

#include <array>
#include <string>
#include <vector>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Assets.h"
#include "game/town/dialogs/CostLines.h"

namespace game {

struct TaskSettingMst;

// What a camp, a forge and a factory do differently when they work. All texts are text ids, some of which
// begin with a blank; {0} is named where a text takes one.
struct TaskKind {
    Msg::AcademyResearchType Research = Msg::UnknownAcademyResearchType;  // the branch that unlocks tasks
    std::array<Msg::ResourceType, 2> Resources{};                         // that the tasks cost
    const char* IconPath = "";  // {0}: OptionData::Icon; empty where a task has the icon of what it makes

    const char* Title = "";
    // The button of a task: to start it, while it runs, to take what was made
    const char *Start = "", *Running = "", *Take = "BUD_OPE_DONE";
    // How to choose a number
    const char *NeedTitle = "BUD_NEED_TITLE", *Max = "", *Time = "";
    // Why a task is locked; {0}: the building's level, the name of the research
    const char *NeedsLevel = "", *NeedsResearch = "";
    // Questions before the number is lowered: to 0, and when the stores have no room for the refund
    const char *CancelTitle = "", *CancelMessage = "", *NoRoomTitle = "", *NoRoomMessage = "";

    static const TaskKind& Of(Msg::BuildingType type);  // an empty one for all other buildings
    std::string Count(int32_t count) const;             // "Train: 3"
    int32_t ResearchLevel() const;                      // how far the player has come
};

// A task that a building can run, as its row shows it. Prices and time are those of one piece.
struct OptionData {
    struct Cost {
        bool IsResource;
        int32_t Id, Num;
    };

    static constexpr int32_t CraftMax = 255;  // pieces of one task

    int32_t Id = 0;
    std::string NameId, DescId, Icon;
    int32_t Time = 0;
    int32_t Inventory = 0;    // of a battle item: how many the player has
    std::vector<Cost> Costs;  // materials first
    int32_t Rank = 0;         // research rank and building level that open it
    int32_t Status = 0;       // OptionView::OptionStatus
    bool IsResearch = false;  // the research is missing
    bool IsLock = false;      // the building's level is too low
    bool IsWorking = false;   // the building is busy with another task

    void SetCosts(const TaskSettingMst& task);
    std::vector<NeededData> GetNeeded(int32_t count) const;
    int32_t MostAffordable() const;  // at most CraftMax
    engine::SpriteRef LoadIcon(Msg::BuildingType type) const;
};

}  // namespace game
