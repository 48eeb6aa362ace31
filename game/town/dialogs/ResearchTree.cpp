/*
 * Builds the tree of one research branch from places in the layout, and carries out what the
 * player chooses there. Set puts a node on each place named with a number, colours the routes and
 * cuts off the unused end. A tap opens a dialog through Research or AlreadyResearched, depending
 * on whether the rank is finished. The dialog's answer comes back to OnResearch or OnGo, which
 * call the actions stored by Set and close the academy last.
 */
#include "game/town/dialogs/ResearchTree.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <utility>
#include <vector>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/util/GameObjectUtil.h"
#include "game/town/dialogs/DialogBuildingExecute.h"

namespace game {
namespace {

constexpr engine::Color Walked{1, 1, 0.29803923f, 1}, Reached{0.2f, 0.9607843f, 0.75686276f, 1},
    Closed{0.5f, 0.5f, 0.5f, 1};

std::optional<int32_t> RankOf(const engine::Object& place) {
    const std::string& name = place.Name();
    int32_t rank = 0;
    // The whole name has to be a number: "12" gives 12, while "12a", "Line" or an empty name give
    // nothing, and callers skip that child.
    const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), rank);
    if (error != std::errc() || end != name.data() + name.size()) return {};
    return rank;
}

template <class Row>
std::string PathOf(const char* format, const Row* row) {
    return row ? engine::Format(format, row->Icon) : std::string();
}

}  // namespace

ResearchTree* ResearchTree::Create(engine::Object* parent) {
    return GameObjectUtil::CreatePrefab<ResearchTree>("Building/Dialog/ResearchTree", parent);
}

void ResearchTree::Set(int32_t academyPlaceId, Msg::AcademyResearchType branch, int32_t academyLevel,
                       int32_t reachedRank, ResearchAction onResearch, PlaceAction onGo, TownAction onClose) {
    placeId = academyPlaceId;
    level = academyLevel;
    finishedRank = reachedRank;
    researchAction = std::move(onResearch);
    goAction = std::move(onGo);
    closeAction = std::move(onClose);
    int32_t lastRank = 0;
    for (int i = 0; i < nodes->ChildCount(); ++i) {
        engine::Object& place = nodes->Child(i);
        const std::optional<int32_t> rank = RankOf(place);
        if (!rank) continue;
        AddNode(place, branch, *rank);
        // A place without master data gets a node too but doesn't raise `lastRank`, so EndAfter
        // hides it unless a higher rank has data.
        if (BuildingRules().GetAcademySettingMst(branch, *rank)) lastRank = std::max(lastRank, *rank);
    }
    ColorRoutes();
    EndAfter(lastRank);
}

void ResearchTree::AddNode(engine::Object& place, Msg::AcademyResearchType branch, int32_t rank) {
    ResearchNode* node = ResearchNode::Create(&place);
    if (!node) return;
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(branch, rank);
    // Must be known before Set, which leaves the padlock on a locked node. At academy level 3,
    // rank 3 is open and rank 4 is locked.
    node->IsLock = CheckLock(rank, level);
    node->Set(branch, rank, step ? step->Name : "Title", GetIconPath(step),
              [this](Msg::AcademyResearchType type, int32_t r) { Research(type, r); });
    // Has to follow Set, which would otherwise put the Research action back and switch off the
    // yellow glow of a finished rank.
    node->SetFinish(rank <= finishedRank,
                    [this](Msg::AcademyResearchType type, int32_t r) { AlreadyResearched(type, r); });
    // With rank 2 finished, rank 3 is marked. SetCurrent ignores it if the academy's level still
    // locks it.
    if (rank == finishedRank + 1) node->SetCurrent();
}

// `Connexion` is the key of a task or of a base setting, depending on the category. An empty
// result, for a missing step or row, makes the node keep its padlock.
std::string ResearchTree::GetIconPath(const AcademySettingMst* step) {
    if (!step) return {};
    switch (step->Category) {
        case Msg::CampResearch:
            return PathOf("Building/Icon/HuntersCamp/{0}",
                          BuildingRules().FindTask(Msg::Camp, step->Connexion));
        case Msg::FactoryResearch:
            // The factory's icon is found by item id, so the id travels as digits and
            // ResearchNode::LoadIcon turns it back into a number.
            if (const auto* item = BuildingRules().FindTask(Msg::Factory, step->Connexion))
                return std::to_string(item->Id);
            return {};
        case Msg::ForgeResearch:
            return PathOf("Building/Icon/Forge/{0}", BuildingRules().FindTask(Msg::Forge, step->Connexion));
        case Msg::BuildingResearch:
            return PathOf("Building/Icon/Base/{0}", BuildingRules().GetBaseSettingMst(step->Connexion));
        default:
            return {};
    }
}

// Ranks start at 1 and `routes` at 0. With rank 3 finished, routes 1 and 2 become Walked and route
// 3 Reached. These tests come before the one on the level, and a route that meets none of them
// keeps its colour.
void ResearchTree::ColorRoutes() {
    for (int32_t rank = 1; rank <= routes.Count(); ++rank) {
        engine::Image& route = *routes[rank - 1];
        if (rank < finishedRank)
            route.SetColor(Walked);
        else if (rank == finishedRank)
            route.SetColor(Reached);
        else if (rank >= level)
            route.SetColor(Closed);
    }
}

// The layout has places for the longest branch. Hides those after `lastRank`.
void ResearchTree::EndAfter(int32_t lastRank) {
    // Grows to the lowest edge of the places that stay: one at y -300 with a height of 80 needs
    // 380. If `lastRank` is 0, places with ranks from 1 up are hidden and the height stays 0.
    float height = 0;
    for (int i = 0; i < nodes->ChildCount(); ++i) {
        engine::Object& node = nodes->Child(i);
        const std::optional<int32_t> rank = RankOf(node);
        if (!rank) continue;
        node.SetActive(*rank <= lastRank);
        if (*rank <= lastRank) height = std::max(height, node.place.Size().y - node.place.Position().y);
    }
    for (int32_t rank = 1; rank <= routes.Count(); ++rank)
        routes[rank - 1]->GetObject().SetActive(rank <= lastRank);
    GetObject().place.SetHeight(height);
}

// The nodes sit below the places, not directly below `nodes`, hence the search through all levels.
// Null if no node has that rank.
ResearchNode* ResearchTree::FindNode(int32_t rank) const {
    for (ResearchNode* node : nodes->GetAllBelow<ResearchNode>())
        if (node->Rank == rank) return node;
    return nullptr;
}

// --- A rank that is still to come ------------------------------------------------------------------------

void ResearchTree::Research(Msg::AcademyResearchType branch, int32_t rank) {
    DialogManager::Instance()->OpenDialog<DialogBuildingExecute>(
        DialogType::BuildingExecute, [&](auto& dialog) {
            // The last argument tells whether this rank is next in line: with rank 2 finished it
            // is true for 3 and false for 5.
            dialog.Set(branch, level, rank,
                       Guard([this](Msg::AcademyResearchType type, int32_t r) { OnResearch(type, r); }),
                       rank == finishedRank + 1);
        });
}

void ResearchTree::OnResearch(Msg::AcademyResearchType branch, int32_t rank) {
    if (!BuildingRules().GetAcademySettingMst(branch, rank)) return;
    const int32_t seconds = BuildingRules().GetAcademyResearchRequiredTime(branch, rank);
    // From here on a tap on this node leads to AlreadyResearched instead of Research.
    if (ResearchNode* node = FindNode(rank))
        node->SetFinish(true,
                        [this](Msg::AcademyResearchType type, int32_t r) { AlreadyResearched(type, r); });
    if (researchAction) researchAction(branch, rank, seconds);
    if (closeAction) closeAction();
}

// --- A finished rank -------------------------------------------------------------------------------------

void ResearchTree::AlreadyResearched(Msg::AcademyResearchType branch, int32_t rank) {
    DialogManager::Instance()->OpenDialog<DialogBuildingExecute>(
        DialogType::BuildingExecute, [&](auto& dialog) {
            dialog.SetAlreadyResearchedl(
                branch, rank, Guard([this](Msg::AcademyResearchType type, int32_t r) { OnGo(type, r); }));
        });
}

void ResearchTree::OnGo(Msg::AcademyResearchType branch, int32_t rank) {
    const Way way = CheckGo(branch, rank);
    if (way.obstacle) {
        ShowMessage("Academy_text_28", way.obstacle);
        return;
    }
    if (goAction) goAction(way.placeId);
    if (closeAction) closeAction();
}

// Narrows the player's buildings down step by step, and the step that leaves none decides which
// text is returned. Branches without a matching building type, such as BuildingResearch, stop at
// the first check.
ResearchTree::Way ResearchTree::CheckGo(Msg::AcademyResearchType branch, int32_t rank) {
    const Player* player = PlayerManager::Player();
    const Msg::BuildingType type = branch == Msg::CampResearch      ? Msg::Camp
                                   : branch == Msg::FactoryResearch ? Msg::Factory
                                   : branch == Msg::ForgeResearch   ? Msg::Forge
                                                                    : Msg::UnknownBuildingType;
    if (!player || type == Msg::UnknownBuildingType) return {"Academy_text_34", 0};

    // A vector of its own, so erasing from it leaves the player's list as it is.
    std::vector<std::shared_ptr<BuildingDataShadow>> candidates =
        player->BuildingAttr->BuildingDataList.AllData();
    std::erase_if(candidates, [&](const auto& building) { return building->Type != type; });
    if (candidates.empty()) return {"Academy_text_31", 0};
    // An end time of 0 means that no upgrade runs; the same goes for tasks below.
    std::erase_if(candidates, [](const auto& building) { return building->UpgradeEndTime != 0; });
    if (candidates.empty()) return {"Academy_text_33", 0};
    std::erase_if(candidates, [](const auto& building) { return building->TaskEndTime != 0; });
    if (candidates.empty()) return {"Academy_text_36", 0};
    // The list can't be empty here, which max_element needs before its result is dereferenced. If
    // even the highest level is below the rank, no other candidate can do.
    const auto& best = **std::ranges::max_element(candidates, {}, [](const auto& b) { return b->Level; });
    if (best.Level < rank) return {"Academy_text_37", 0};
    return {nullptr, best.PlaceId};
}

}  // namespace game
