/*
 * Describes, per building type, the research, resources and text ids of its tasks, and works out
 * what a task costs and how many pieces the player can pay for. TaskKind::Of picks one of four
 * constant descriptions, and the other TaskKind methods branch on its Research value.
 * OptionData::SetCosts has to fill Costs first; GetNeeded then scales them and looks up the stock,
 * and MostAffordable divides that stock by the price of one piece.
 */
#include "game/town/dialogs/TaskKind.h"

#include <algorithm>

#include "data/masterdata/BuildingMstDataManager.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "game/town/BuildingUtility.h"

namespace game {

// The descriptions are static, so the returned reference stays valid and can be kept. An unhandled
// building gets None, whose Research is UnknownAcademyResearchType, so callers need no null check.
const TaskKind& TaskKind::Of(Msg::BuildingType type) {
    static constexpr TaskKind None;
    static constexpr TaskKind Camp{
        .Research = Msg::CampResearch,
        .Resources = {Msg::Rice, Msg::Recruit},
        .IconPath = "Building/Icon/HuntersCamp/{0}",
        .Title = " HuntersCamp_text_03",
        .Start = " HuntersCamp_text_09",
        .Running = " HuntersCamp_text_11",
        .Take = " HuntersCamp_text_13",
        .NeedTitle = " HuntersCamp_text_07",
        .Max = " HuntersCamp_text_08",
        .Time = " HuntersCamp_text_06",
        .NeedsLevel = " HuntersCamp_text_50",
        .NeedsResearch = " HuntersCamp_text_05",
        .CancelTitle = " HuntersCamp_text_54",
        .CancelMessage = " HuntersCamp_text_55",
        .NoRoomTitle = " HuntersCamp_text_51",
        .NoRoomMessage = " HuntersCamp_text_52",
    };
    static constexpr TaskKind Forge{
        .Research = Msg::ForgeResearch,
        .Resources = {Msg::Iron, Msg::Elixir},
        .IconPath = "Building/Icon/Forge/{0}",
        .Title = " Forge_text_03",
        .Start = " Forge_text_04",
        .Running = " Forge_text_14",
        .Take = " Forge_text_16",
        .NeedTitle = " Forge_text_10",
        .Max = " Forge_text_11",
        .Time = " Forge_text_08",
        .NeedsLevel = " Forge_text_44",
        .NeedsResearch = " Forge_text_07",
        .CancelTitle = " Forge_text_48",
        .CancelMessage = " Forge_text_49",
        .NoRoomTitle = " Forge_text_45",
        .NoRoomMessage = " Forge_text_46",
    };
    // IconPath is left at its empty default here, which sends LoadIcon to the item icons instead
    // of a building sprite.
    static constexpr TaskKind Factory{
        .Research = Msg::FactoryResearch,
        .Resources = {Msg::Rice, Msg::Iron},
        .Title = "Factory_text_03",
        .Start = "Factory_text_04",
        .Running = "Factory_text_13",
        .Take = "Factory_text_15",
        .NeedTitle = "Factory_text_09",
        .Max = "Factory_text_10",
        .Time = "Factory_text_07",
        .NeedsLevel = "Factory_text_29",
        .NeedsResearch = "Factory_text_06",
        .CancelTitle = "Factory_text_33",
        .CancelMessage = "Factory_text_34",
        .NoRoomTitle = "Factory_text_30",
        .NoRoomMessage = "Factory_text_31",
    };
    return type == Msg::Camp ? Camp : type == Msg::Forge ? Forge : type == Msg::Factory ? Factory : None;
}

// The camp has no counting text of its own, so its format is the localized Start text with ":{0}"
// added. The others use a text that is itself the format. Any Research other than the camp's or
// the forge's takes the factory's text.
std::string TaskKind::Count(int32_t count) const {
    const std::string format =
        Research == Msg::CampResearch
            ? Localize(Start) + ":{0}"
            : Localize(Research == Msg::ForgeResearch ? " Forge_text_12" : "Factory_text_11");
    return engine::Format(format, count);
}

int32_t TaskKind::ResearchLevel() const {
    return Research == Msg::CampResearch      ? BuildingUtility::CampResearchLevel()
           : Research == Msg::ForgeResearch   ? BuildingUtility::ForgeResearchLevel()
           : Research == Msg::FactoryResearch ? BuildingUtility::FactoryResearchLevel()
                                              : 0;
}

// --- What a task costs -----------------------------------------------------------------------------------

void OptionData::SetCosts(const TaskSettingMst& task) {
    const Cost all[] = {{false, task.Material1, task.Material1Num},
                        {false, task.Material2, task.Material2Num},
                        {false, task.Material3, task.Material3Num},
                        {true, task.Resource1, task.Resource1Num},
                        {true, task.Resource2, task.Resource2Num}};
    Costs.clear();
    // A task fills up to five slots, and one without a positive id and number is dropped. This
    // also keeps every Num above 0, which MostAffordable needs for its division. The order of the
    // slots is kept.
    std::ranges::copy_if(all, std::back_inserter(Costs),
                         [](const Cost& cost) { return cost.Id > 0 && cost.Num > 0; });
}

// Three pieces at 20 each give a RequiredNum of 60. The stock comes back through the last argument
// of the lookups; whether it suffices is left to the caller, as their result isn't used.
std::vector<NeededData> OptionData::GetNeeded(int32_t count) const {
    std::vector<NeededData> needed;
    for (const Cost& cost : Costs) {
        const int32_t num = cost.Num * count;
        int32_t inventory = 0;
        if (cost.IsResource)
            BuildingUtility::IsHaveResource(cost.Id, num, inventory);
        else
            BuildingUtility::IsHaveMaterial(cost.Id, num, inventory);
        needed.push_back({cost.IsResource, cost.Id, num, inventory});
    }
    return needed;
}

// The scarcest cost decides, rounded down: with 90 in stock at 20 a piece and 12 at 5 a piece, the
// quotients are 4 and 2, so the answer is 2. A task without costs gives CraftMax.
int32_t OptionData::MostAffordable() const {
    int32_t count = CraftMax;
    for (const NeededData& one : GetNeeded(1)) count = std::min(count, one.InventoryNum / one.RequiredNum);
    return count;
}

engine::SpriteRef OptionData::LoadIcon(Msg::BuildingType type) const {
    const TaskKind& kind = TaskKind::Of(type);
    // Tests the first character, not the pointer: an unset path is "" rather than null.
    if (*kind.IconPath) return engine::LoadSprite(engine::Format(kind.IconPath, Icon));
    AssetManager* assets = AssetManager::Instance();
    return assets && type == Msg::Factory ? assets->LoadItemIcon(Id, Msg::BattleItem) : nullptr;
}

}  // namespace game
