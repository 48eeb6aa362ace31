/*
 * Builds one research tree for each tab of the academy's dialog and shows the tree of the tab that
 * is switched on. Set creates the trees hidden and ties each to its tab; from then on the tabs
 * drive ShowTree. OnResearch passes a research order to the tree of its branch.
 */
#include "game/town/dialogs/DialogBuildingResearch.h"

#include <utility>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/CostLines.h"

namespace game {

void DialogBuildingResearch::Init() {
    TownDialog::Init();
    const Player* player = PlayerManager::Player();
    if (!player) return;
    const auto& resource = player->BaseAttr->Resource;
    if (auto* strip = InventoryResource::Create("Building/Dialog/InventoryResource", _inventoryObject.Get()))
        strip->Set(Msg::Rice, resource.Rice, Msg::Iron, resource.Iron, Msg::Elixir, resource.Elixir);
}

void DialogBuildingResearch::Set(int32_t placeId, int32_t level, ResearchAction researchAction,
                                 PlaceAction goAction) {
    // Tabs count from 0 and branches from 1, so tab 0 belongs to branch 1. If a tree cannot be
    // created, its tab gets no handler and the branch no entry in the map.
    for (int i = 0; i < _tabs.Count(); ++i) {
        const auto branch = static_cast<Msg::AcademyResearchType>(i + 1);
        ResearchTree* tree = ResearchTree::Create(_content.Get());
        if (!tree) continue;
        tree->Set(placeId, branch, level, GetFinishedRank(branch), researchAction, goAction,
                  Guard([this] { OnClose(); }));
        tree->GetObject().SetActive(false);
        _researchTrees[branch] = tree;
        ButtonExtension::OnValueChangedExt(*_tabs[i], [this, branch](engine::Toggle& tab) {
            if (tab.IsOn()) ShowTree(branch);
        });
    }
    // The exchange empties the static wish, so it holds for one dialog. It comes after the loop
    // because the tab's handler must exist before the tab is switched on; branch 3 switches on
    // _tabs[2].
    if (const auto branch = std::exchange(OpenAcademyResearchType, {}); branch && _tabs[*branch - 1])
        _tabs[*branch - 1]->SetOn(true);
}

void DialogBuildingResearch::ShowTree(Msg::AcademyResearchType branch) {
    _scrollRect->SetPositionY(1);
    for (const auto& [type, tree] : _researchTrees)
        if (tree) tree->GetObject().SetActive(type == branch);
}

void DialogBuildingResearch::OnResearch(Msg::AcademyResearchType branch, int32_t rank) {
    PostSe(UiSound::Play_ui_select_a);
    // A branch without a tree is passed over; just the sound is heard.
    if (const auto tree = _researchTrees.find(branch); tree != _researchTrees.end() && tree->second)
        tree->second->Research(branch, rank);
}

int32_t DialogBuildingResearch::GetFinishedRank(Msg::AcademyResearchType type) {
    switch (type) {
        case Msg::CampResearch:
            return BuildingUtility::CampResearchLevel();
        case Msg::FactoryResearch:
            return BuildingUtility::FactoryResearchLevel();
        case Msg::ForgeResearch:
            return BuildingUtility::ForgeResearchLevel();
        case Msg::BuildingResearch:
            return BuildingUtility::BuildingResearchLevel();
        default:
            return 0;
    }
}

}  // namespace game
