/*
 * Shows the achievements of one category as rows and lets the player take the rewards of a tier
 * that he has reached. The scene sends a sync message and sets up the list. A refresh of the list
 * gathers the current result of the achievement types, sorts them and redraws the rows. A row
 * stores its type but not its result, which it asks from the tables anew whenever it needs it.
 * Taking goes through a warning dialog if the stores would overflow, then to the server, then to
 * the dialog with the rewards, whose closing refreshes the list.
 */
#include "game/item/Achievements.h"

#include <algorithm>
#include <tuple>

#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/item/StoreOverflows.h"
#include "game/reward/RewardDialogs.h"
#include "game/sound/PostSound.h"

namespace game::item {
namespace {

const AchievementExMstDataManager& Table() { return *AchievementExMstDataManager::Instance(); }

// Levels and rarities are reached or not; their numbers are no counts.
bool IsReachedAtOnce(Msg::AchievementType type) {
    // Compares the numbers of the enum, so a type that is numbered between these two counts as a
    // level, whatever its name.
    return (type >= Msg::AchievementType_SkyPortLevelUpTo &&
            type <= Msg::AchievementType_BuildingResearchLevelUpTo) ||
           type == Msg::AchievementType_CraftedBattleItemRarityUpTo ||
           type == Msg::AchievementType_CraftedEquipmentRarityUpTo;
}

}  // namespace

// --- An achievement --------------------------------------------------------------------------------------

void AchievementListView::Awake() {
    BindDelayedTap(*_recieveButton, [this] { OnReceive(); });
    // The result is looked up at the tap and not at the binding, because a row is reused for other
    // types and its tier moves on.
    BindDelayedTap(*_transitionButton, [this] { CurrentResult().TargetAchievementInfo->JumpExec(); });
}

// Calculated anew at each call, so the same row yields the next tier once the player's data has
// changed. The player must exist.
AchievementListView::Result AchievementListView::CurrentResult() const {
    return Table().GetAchievementResult(*PlayerManager::Player(), _achivementType);
}

void AchievementListView::SetupAchievementListView(Msg::AchievementType type, bool isRecommend,
                                                   Action dialogClosedAction) {
    // Sets both states, since a reused cell may have been blank before. A blank row returns early
    // and keeps the type and action that it had.
    _achivement->SetActive(type != Msg::AchievementType_Unknown);
    if (type == Msg::AchievementType_Unknown) return;
    _achivementType = type;
    _dialogCloseAction = std::move(dialogClosedAction);
    const Result result = CurrentResult();
    const auto& info = *result.TargetAchievementInfo;
    _recommendImage->SetActive(isRecommend);
    _icon->SetSprite(engine::LoadSprite("AtlasUI/achievement/" + info.IconID));
    _title->SetTextId(info.Title);
    _title->GetObject().Get<engine::Text>()->SetColor(isRecommend ? engine::Color::Bytes(255, 235, 4)
                                                                  : engine::Color::White());
    // When the last tier is done, a fixed text replaces the description, and the progress and the
    // rewards are hidden.
    _description->SetTextId(result.IsCompleted ? "Achievements_text_19" : info.Description);
    _progressBase->SetActive(!result.IsCompleted);
    _rewardBase->SetActive(!result.IsCompleted);
    ShowProgress(result);
    ShowRewards(info.RewardList);

    const int32_t tierMax = Table().GetTierCount(type), step = Table().GetStep(info.ID);
    _tierCount->SetText(engine::Format("{0}/{1}", step, tierMax));
    SetTierIcon(result.IsCompleted ? step + 1 : step, tierMax);
    // The two buttons exclude each other: one needs a tier that can be taken, the other one that
    // can't. A completed achievement shows neither, and so does an open tier without a link.
    _transitionButton->GetObject().SetActive(!result.IsTakable && !result.IsCompleted && info.HasLink());
    _recieveButton->GetObject().SetActive(result.IsTakable && !result.IsCompleted);
}

void AchievementListView::ShowProgress(const Result& result) {
    const bool isAtOnce = IsReachedAtOnce(_achivementType);
    // A type that is reached at once shows 0/1 or 1/1. So "reach level 30" doesn't look like 29 of
    // 30 things done.
    const int64_t goal = isAtOnce ? 1 : result.TargetAchievementInfo->Value;
    // The value is cut at the goal: 1500 of 1000 is shown as 1000 of 1000.
    const int64_t value = isAtOnce ? (result.IsTakable ? 1 : 0) : std::min(result.CurrentValue, goal);
    const auto text = [](int64_t num) { return CommonFunc::GetResourceNumFormat(static_cast<int32_t>(num)); };
    _progressNum->SetText(Localize("Achievements_text_04", text(value), text(goal)));
    // A goal of 0 gives a full bar instead of a division by zero.
    _progressBar->SetFill(goal > 0 ? static_cast<float>(value) / static_cast<float>(goal) : 1);
}

// The icons are kept when the row is reused, and the list of them only grows. With three icons and
// two rewards, the third icon is hidden until a tier needs it again.
void AchievementListView::ShowRewards(const std::vector<PackObj>& rewards) {
    // The size of the list is also the index of the first reward that has no icon yet, so it is
    // read before the new icon is added.
    while (_rewardItemList.size() < rewards.size())
        _rewardItemList.emplace_back(AchievementReward::Create(
            rewards[_rewardItemList.size()], _rewardListRoot.Get(), PackObjHelper::IconType::Small));
    for (size_t i = 0; i < _rewardItemList.size(); ++i) {
        _rewardItemList[i]->GetObject().SetActive(i < rewards.size());
        if (i < rewards.size()) _rewardItemList[i]->SetData(rewards[i], PackObjHelper::IconType::Small);
    }
}

// Shows ten stars at most. Tiers above the tenth replace them by better ones, one by one, and so do tiers
// above the twentieth.
void AchievementListView::SetTierIcon(int32_t step, int32_t tierMax) {
    constexpr int32_t InRow = 10;
    // The stars are built anew each time, because a reused row may need another number of them.
    _tierIcons->DestroyChildren();
    for (int32_t i = 0; i < std::min(tierMax, InRow); ++i) {
        TierIcon* icon = TierIcon::CreateTemplate(_tierIcons.Get());
        if (!icon) return;
        icon->GetObject().SetActive(true);
        // With 25 tiers and step 23, the first 3 stars get number 3 and the other 7 get 1. With 15
        // tiers and step 12, the first 2 get 1 and the other 8 get 2. With 8 tiers and step 5,
        // five get 1 and three get 0. So the numbers don't rise with the rank: 1 follows 2 when
        // there are more than ten tiers.
        const bool isInThird = tierMax > 2 * InRow && i < step - 2 * InRow;
        const bool isInSecond = tierMax > InRow && i < step - InRow;
        const int32_t beginning = tierMax > InRow ? 2 : 1;
        icon->SetStep(isInThird ? 3 : isInSecond ? 1 : i < step ? beginning : 0);
    }
}

std::vector<Msg::PackObjData> AchievementListView::Rewards() const {
    const std::vector<PackObj>& rewards = CurrentResult().TargetAchievementInfo->RewardList;
    return {rewards.begin(), rewards.end()};
}

void AchievementListView::OnReceive() {
    // Both ways below use this one action: it runs at once when everything fits, or is handed to
    // the dialog, which runs it if the player agrees.
    const Action take = Guard([this] { StartRoutine(OnReceiveAchievement()); });
    if (!HasStoreOverflow(Rewards())) return take();
    DialogManager::Instance()->OpenDialog<DialogAchievementDetail>(
        DialogType::AchievementDetail, [&](auto& dialog) { dialog.Set(_achivementType, Rewards(), take); });
}

engine::Routine AchievementListView::OnReceiveAchievement() {
    const std::vector<Msg::PackObjData> rewards = Rewards();  // before the answer, which brings the next tier
    Msg::TakeAchievementRewardReq message;
    message.set_type(_achivementType);
    const auto request = WebApiRequest<Msg::TakeAchievementRewardAns>::Request(message);
    co_await *request;
    // A logout ends the routine without a message; any other error tells the player. In both cases
    // no rewards are shown.
    if (request->IsLogout) co_return;
    if (request->IsError) {
        ShowMessage("Achievements_text_14");
        co_return;
    }
    PostVoice("Play_SYS_0011");
    // The row's action goes along as the one for the closing of the dialog. In the list it
    // refreshes the rows, which then show the next tier.
    DialogManager::Instance()->OpenDialog<DialogRecieveRewards>(
        DialogType::RecieveRewards, [&](auto& dialog) { dialog.Setup("Achievements_text_11", rewards); },
        _dialogCloseAction);
}

// --- Too much for the stores -----------------------------------------------------------------------------

void DialogAchievementDetail::Init() {
    DialogBehaviour::Init();
    BindTap(*_cancelButton, UiSound::Play_ui_cancel, [this] { Close(); });
    BindTap(*_receiveButton, [this] {
        // Set before Close, so that the closing finds it. Cancel leaves it unset, and nothing is
        // requested.
        OnCloseAction = _receiveAction;
        Close();
    });
}

void DialogAchievementDetail::Set(Msg::AchievementType achievementType,
                                  const std::vector<Msg::PackObjData>& rewards, Action onReceive) {
    _receiveAction = std::move(onReceive);
    _detail->SetupAchievementListView(achievementType, false, {});
    // Must come after the setup of the row, which switches this button on when the tier can be
    // taken.
    Need(_detail->GetObject(), "_recieveButton").SetActive(false);  // the dialog has its own
    const std::vector<Msg::PackObjData> overflows = StoreOverflows(rewards);
    // The layout has a fixed number of places, and overflows beyond it aren't shown.
    for (int i = 0; i < std::min(_overflows.Count(), static_cast<int>(overflows.size())); ++i)
        DialogRecieveRewards::SetupOverflowIcon(*_overflows[i], overflows[static_cast<size_t>(i)]);
}

// --- The list --------------------------------------------------------------------------------------------

void AchievementTopView::Setup() {
    SetRows(*_baseCellView, [this](AchievementListView& row, int index) {
        row.GetObject().SetName(engine::Format("Achievement{0}", index));
        const Msg::AchievementType type = shown_[index];
        // Taking a reward changes the order and the badges as well as the row, so the whole list
        // is refreshed. If nothing is recommended, the blank rows also equal recommended_, but
        // their setup ends before the highlight.
        row.SetupAchievementListView(type, type == recommended_, Guard([this] { Refresh(); }));
    });
    _tabToggleGroup->EventDispatcher.Add(*this, [this](engine::Toggle& toggle) {
        PostSe(UiSound::Play_ui_select_c);
        // The position of the tab among its siblings serves as the index of the category, so the
        // tabs in the layout must stand in the tables' order.
        _currentToggleIndex = toggle.GetObject().SiblingIndex();
        Refresh();
    });
    Refresh();
}

void AchievementTopView::OnRefresh() {
    using Result = AchievementExMstDataManager::CurrentAchievementResult;
    const int32_t category = Table().GetCategoryByIndex(_currentToggleIndex);
    const auto recommended = Table().GetRecommentedAchievement(category);
    // Unknown stands for "no recommendation". The first row is then blank.
    recommended_ =
        recommended ? recommended->TargetAchievementInfo->AchievementType : Msg::AchievementType_Unknown;

    std::vector<std::pair<Msg::AchievementType, Result>> results;
    // Counted over the types of all categories, not just the chosen one, because the other tabs
    // need their badges too.
    std::vector<int32_t> takable(static_cast<size_t>(Table().GetCategoryCount()));
    for (const auto& [type, tiers] : Table().AchievememtInfoListSet()) {
        const Result result = Table().GetAchievementResult(*PlayerManager::Player(), type);
        for (int32_t i = 0; i < Table().GetCategoryCount(); ++i)
            if (result.IsTakable && Table().GetCategoryByIndex(i) == result.TargetAchievementInfo->Category)
                ++takable[static_cast<size_t>(i)];
        if (result.IsVisible && result.TargetAchievementInfo->Category == category && type != recommended_)
            results.emplace_back(type, result);
    }
    // False sorts before true: open before completed, takable before the rest, then by the type's
    // number. A completed type 3, an open type 1 and a takable type 9 come out as 9, 1, 3.
    std::ranges::sort(results, {}, [](const auto& entry) {
        return std::tuple(entry.second.IsCompleted, !entry.second.IsTakable, entry.first);
    });
    // The recommended type was left out of the results above, so it appears once, in front. Four
    // results make six rows: the recommended one, the four and a blank one.
    shown_ = {recommended_};
    for (const auto& [type, result] : results) shown_.push_back(type);
    shown_.push_back(Msg::AchievementType_Unknown);

    // The smaller count is used, so neither a missing tab nor a missing category is accessed.
    const int tabs =
        std::min(_tabToggleGroup->GetObject().ChildCount(), static_cast<int>(std::size(takable)));
    for (int i = 0; i < tabs; ++i)
        ShowBadge(Need(_tabToggleGroup->GetObject().Child(i), "Badge"), takable[static_cast<size_t>(i)]);
    // The exchange yields false once, so the list gets true at the first refresh and false at
    // later ones.
    RecycleScrollerExtension::RefreshList(*_scroller, !std::exchange(wasShown_, true));
}

// --- The scene -------------------------------------------------------------------------------------------

void SceneAchievement::OnStart() {
    // The answer isn't awaited; the list below is built from the data at hand.
    if (Player* player = PlayerManager::Player()) player->SendSyncMsgToServer();
    _topView->Setup();
    BindDelayedTap(*_btnHome, [] {
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f);
    });
}

void SceneAchievement::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::AndroidBackKey)
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f);
}

}  // namespace game::item
