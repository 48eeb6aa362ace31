#pragma once

#include <map>
#include <optional>

#include "engine/controls/ScrollView.h"
#include "engine/controls/Toggle.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/ResearchTree.h"
#include "game/town/dialogs/TownDialog.h"

namespace game {

// The academy: a tab for each branch of its research.
class DialogBuildingResearch : public TownDialog {
public:
    // The branch that the next dialog opens with, instead of the first one.
    static inline std::optional<Msg::AcademyResearchType> OpenAcademyResearchType;

    void Set(int32_t placeId, int32_t level, ResearchAction researchAction, PlaceAction goAction);
    void OnClose() { Close(); }
    void OnResearch(Msg::AcademyResearchType branch, int32_t rank);  // as if that rank had been tapped
    static int32_t GetFinishedRank(Msg::AcademyResearchType type);

    void Init() override;

private:
    void ShowTree(Msg::AcademyResearchType branch);

    engine::Fields<engine::Toggle> _tabs{this, "_tab"};  // from 1 on, by branch
    engine::Field<engine::Object> _inventoryObject{this, "_inventoryObject"}, _content{this, "_content"};
    engine::Field<engine::ScrollView> _scrollRect{this, "_scrollRect"};
    std::map<Msg::AcademyResearchType, engine::Ref<ResearchTree>> _researchTrees;
};

}  // namespace game
