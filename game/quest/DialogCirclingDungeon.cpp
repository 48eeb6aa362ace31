/*
 * Shows a circling dungeon's details in one dialog and its point rewards in another. Both build
 * their rows by copying a hidden template. The reward list makes its rows once, and Refresh then
 * spreads the sorted rewards over them again whenever something may have changed. Taking a reward
 * is a request to the server, and both its failure and its success lead back to Refresh.
 */
#include "game/quest/DialogCirclingDungeon.h"

#include <algorithm>
#include <tuple>

#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/assets/Layout.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/RewardDialogs.h"

namespace game {
namespace {

// Adds a row to a list: a copy of `original`, the hidden template.
template <class Row>
Row* AddRow(Row& original, engine::Object* parent) {
    // The template stays hidden, so its copy has to be switched on. Null when the copy can't be
    // made.
    engine::Object* made = engine::Layout::Clone(original.GetObject(), parent);
    if (!made) return nullptr;
    made->SetActive(true);
    return made->Get<Row>();
}

}  // namespace

// --- About the dungeon -----------------------------------------------------------------------------------

void DialogCirclingDungeonInfo::Setup(const DungeonAreaMst& area) {
    using CirclingDungeon::CirclingDungeonCharacters;
    std::span<const SpecialCharacter> characters = area.specialCharacters;
    // Cuts the characters into rows of at most InRow: ten of them become rows of 4, 4 and 2. The
    // span shrinks by a row in each pass, even when no object could be made for it, so the loop
    // comes to an end.
    while (!characters.empty()) {
        const auto row =
            characters.first(std::min<size_t>(characters.size(), CirclingDungeonCharacters::InRow));
        if (auto* made = AddRow(*charactersPrefab, charactersPrefab->GetObject().Parent())) made->Setup(row);
        characters = characters.subspan(row.size());
    }
    title->SetText(Localize(area.Name));
    // The picture arrives through a callback. When it is null, the banner stays as it was.
    area.Banner(Guard([this](const engine::SpriteRef& picture) {
        if (picture) banner->SetSprite(picture);
    }));
    const Player* player = PlayerManager::Player();
    const auto event = player ? player->QuestAttr->GetEventDungeon(area.Id) : nullptr;
    // Without a player or a record of the running event there is no end to show, and the text is
    // left alone.
    if (!event) return;
    const DateTime end = DateTimeUtil::ConvertUnixTimeToDateTime(event->end_time());
    endTime->SetText(
        Localize("CirclingDungeon_text_06", end.Year(), end.Month(), end.Day(), end.Hour(), end.Minute()));
}

// --- Its rewards -----------------------------------------------------------------------------------------

int32_t DialogCirclingDungeonRewardList::PointsIn(const DungeonAreaMst& area) {
    // A missing record, a deleted one and a missing player all count as 0 points.
    const Player* player = PlayerManager::Player();
    const auto record =
        player ? UnlessDeleted(player->QuestAttr->EventDungeonAreaRecordList.GetData(area.Id)) : nullptr;
    return record ? record->Point : 0;
}

void DialogCirclingDungeonRewardList::Setup(const DungeonAreaMst& area) {
    // Has to be set before Refresh, which reads the points through it.
    currentDungeonArea = &area;
    // Only the number of rewards matters here: it makes one empty row for each. Refresh decides
    // which reward a row shows.
    for ([[maybe_unused]] const EventDungeonReward& reward :
         DungeonMstDataManager::Instance()->EventDungeonRewardList) {
        auto* row = AddRow(*rewardListitem, contentRect.Get());
        if (!row) return;
        // The row passes the reward that it shows at the moment of the tap, so this stays right
        // when Refresh gives the row another one.
        row->OnClick = [this](const EventDungeonReward& clicked) { OnClick(clicked); };
        rewards.push_back(row);
    }
    Refresh();
}

// Rewards that can be taken come first, those that have been taken last.
void DialogCirclingDungeonRewardList::Refresh() {
    totalScore->SetText(std::to_string(PointsIn(*currentDungeonArea)));
    std::vector<const EventDungeonReward*> sorted;
    for (const EventDungeonReward& reward : DungeonMstDataManager::Instance()->EventDungeonRewardList)
        sorted.push_back(&reward);
    // False sorts before true, hence the negated Takable. With a reward for 100 points already
    // taken, one for 200 ready to take and one for 500 still out of reach, the order is 200, 500,
    // 100. Equal rewards go by score, and then by id, which keeps the order steady.
    std::ranges::sort(sorted, {}, [](const EventDungeonReward* reward) {
        return std::tuple(reward->Taken(), !reward->Takable(), reward->Score, reward->Id);
    });
    for (size_t i = 0; i < std::min(sorted.size(), rewards.size()); ++i) rewards[i]->Setup(*sorted[i]);
}

void DialogCirclingDungeonRewardList::OnClick(const EventDungeonReward& reward) {
    StartRoutine(TakeEventDungeonPointReward(&reward));
}

engine::Routine DialogCirclingDungeonRewardList::TakeEventDungeonPointReward(
    const EventDungeonReward* reward) {
    // Called twice, before the request and after it, because the answer can change the player's
    // points.
    const auto isReached = [this, reward] { return PointsIn(*currentDungeonArea) >= reward->Score; };
    const bool wasReached = isReached();
    Msg::TakeEventDungeonPointRewardReq message;
    message.set_reward_id(reward->Id);
    const auto request = WebApiRequest<Msg::TakeEventDungeonPointRewardAns>::Request(message);
    co_await *request;
    // After a logout, the dialog is neither refreshed nor is an error shown.
    if (request->IsLogout) co_return;
    if (request->IsError) {
        // If the points are gone, the event has begun anew since the list was opened.
        const bool isOver = wasReached && !isReached();
        // For a reward of 500 points, 620 before the request and 0 after it mean that the event is
        // over. When the points still suffice, or never did, the server's own result is shown.
        WebApiResponseErrorHandler::HandleSimpleError(isOver ? Msg::EventIsEnd : request->Result);
        Refresh();
        co_return;
    }
    DialogManager::Instance()->OpenDialog<DialogRecieveRewards>(
        DialogType::RecieveRewards,
        [reward](auto& dialog) {
            dialog.Setup("circling_dungeon_RewardTakenTitle", static_cast<Msg::PackObjData>(reward->Reward));
        },
        Guard([this] { Refresh(); }));
}

}  // namespace game
