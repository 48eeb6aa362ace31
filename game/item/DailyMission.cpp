/*
 * Runs the screen with two boards of missions: the daily ones, whose points fill a bar with
 * rewards, and those of the seven days. A Mission points to a row of either kind, so both boards
 * share the same cells, the sorting and the list missions_. The mode chooses the board, and
 * Refresh redraws it from the data manager. Taps send requests to the server, and a successful
 * answer leads to Refresh again. Meanwhile Update shows the remaining times and starts BeginNewDay
 * when the day is over; the flag wait holds Update back until the new day is shown.
 */
#include "game/item/DailyMission.h"

#include <algorithm>
#include <cmath>

#include "data/playerdata/ProfileComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ServerRequests.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "data/protocol/schema/Login.pb.h"
#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "framework/widget/RecycleListView.h"
#include "game/assets/AssetManager.h"
#include "game/reward/JumpHelper.h"
#include "game/reward/RewardDialogs.h"

namespace game::item {
namespace {

using engine::Format;

const DailyMissionDataManager& Missions() { return *DailyMissionDataManager::Instance(); }

// Works for both kinds of missions, since both have an id and a record of the same shape. A
// mission without a record counts as not finished.
int32_t StateOf(const Mission& mission) {
    return std::visit(
        [](const auto* row) {
            const auto record = row->Record();
            return record ? record->State : static_cast<int32_t>(Msg::DailyMissionState_NotFinished);
        },
        mission);
}

int32_t IdOf(const Mission& mission) {
    return std::visit([](const auto* row) { return row->id; }, mission);
}

void ShowRewards(const std::vector<Msg::PackObjData>& rewards) {
    DialogManager::Instance()->OpenDialog<DialogRecieveRewards>(
        DialogType::RecieveRewards,
        [&](auto& dialog) { dialog.Setup("DailyMission_Reward_Title", rewards); });
}

// Some pictures contain words, so each language has its own files, whose names are among the texts.
void Load(AsyncImage& image, std::string_view nameId) {
    image.Load(&AssetManager::AsyncLoadSprite, "Asset/DailyMission/" + Localize(nameId));
}

}  // namespace

// --- A mission -------------------------------------------------------------------------------------------

void DailyMissionListView::Awake() {
    // The tap passes on the mission that the row holds at that moment, so the binding made once
    // stays right when the cell is reused.
    BindTap(*button->Get<engine::Button>(), UiSound::Play_ui_select_c, [this] {
        if (OnClickButton) OnClickButton(mst);
    });
}

void DailyMissionListView::Setup(const Mission& mission) {
    mst = mission;
    const int32_t state = StateOf(mission);
    // There are three cases: open, taken, and neither of them, which means that the reward is
    // waiting to be taken.
    const bool isOpen = state == Msg::DailyMissionState_NotFinished,
               isTaken = state == Msg::DailyMissionState_PointTaken;
    // The part that both kinds share. It is generic because the rows have different types but the
    // same names for icon, link and record.
    const auto show = [&](const auto& row, const std::string& name, const PackObj& reward, int32_t target) {
        title->SetText(name);
        _icon->SetSprite(engine::LoadSprite("AtlasUI/achievement/" + row.icon_id));
        // A reward of type 0 is points, shown as a star with their number. Other types show the
        // icon of the reward instead.
        starObject->SetActive(reward.Type == 0);
        point->SetText(std::to_string(reward.Num));
        rewardObject->GetObject().SetActive(reward.Type != 0);
        if (reward.Type != 0) rewardObject->SetData(reward);
        const auto record = row.Record();
        ShowProgress(record ? record->Value : 0, target, isOpen);
        // An open mission needs the button just for its link, so without a link the button is
        // hidden. Otherwise it stays, also after the reward has been taken.
        button->GetObject().SetActive(!isOpen || !row.link.empty());
    };
    if (const auto* const* daily = std::get_if<const DailyMissionMst*>(&mission)) {
        const DailyMissionMst& row = **daily;
        // The points are wrapped in a reward of type 0, so that a daily mission with 20 points
        // takes the star's way in the function above.
        show(row, Localize(row.text, row.value), PackObj{0, 0, row.point}, row.value);
    } else {
        const SevenDaysMissionMst& row = *std::get<const SevenDaysMissionMst*>(mission);
        show(row, Localize(row.text, row.ValueText_1().value_or(""), row.ValueText_2()), row.reward,
             row.Count());
    }
    buttonText->SetText(Localize(isOpen    ? "DailyMission_01"
                                 : isTaken ? "DailyMission_03"
                                           : "DailyMission_02"));
    // The highlighted picture is left for missions whose reward can be taken now.
    button->SetSprite(engine::LoadSprite(isOpen || isTaken ? spriteNormalBtn.Get() : spriteSelectBtn.Get()));
    finish->SetActive(isTaken);
    if (isTaken) Load(finishIcon, "DailyMission_Finished_Icon");
}

void DailyMissionListView::ShowProgress(int32_t value, int32_t target, bool isOpen) {
    // A finished mission shows a text and a full bar. Its count no longer matters.
    if (!isOpen) {
        progressText->SetText(Localize("DailyMission_Complete"));
        return progressBar->SetFill(1);
    }
    if (target == 1) value = 0;  // shows 0/1 for missions that count nothing, such as reaching a level
    // Cut at the target: 7 of 5 is shown as 5/5.
    progressText->SetText(Format("{0}/{1}", std::min(value, target), target));
    // 3 of 4 fills 0.75 of the bar. A target of 0 leaves it empty instead of dividing by zero.
    progressBar->SetFill(target > 0 ? std::min(1.f, static_cast<float>(value) / static_cast<float>(target))
                                    : 0);
}

// --- Start -----------------------------------------------------------------------------------------------

void SceneDailyMission::OnStart() {
    BindButtons();
    // The rows must be set up before the first Refresh below, which fills the list that they read
    // by index.
    SetRows(*cellPrefab, [this](DailyMissionListView& row, int index) {
        row.OnClickButton = [this](const Mission& mission) { OnClickMission(mission); };
        row.GetObject().SetName(Format("Mission{0}", index));
        row.Setup(missions_[index]);
    });
    // Both lists take their rows from this scene and share missions_. That works because Refresh
    // shows one board at a time and fills the list of that one.
    dailyScroller->SetSource(this);
    daysScroller->SetSource(this);
    // At least 1, so that a tab is chosen even when no day has been opened.
    currentDay = std::max(Missions().SevenDaysMissionOpened(), 1);
    for (int day = 1; day <= SevenDays; ++day)
        BindTap(Need<engine::Button>(*TabOf(day), "Lock"), UiSound::Play_ui_select_c,
                [] { ShowMessage("days_mission_close"); });
    // Chosen before the listener is added, so this choice doesn't reach the listener, which would
    // refresh a screen that isn't ready yet.
    _daysTabGroup->ChangeActiveButton(TabOf(currentDay)->Get<engine::Toggle>());
    _daysTabGroup->EventDispatcher.Add(*this, [this](engine::Toggle& toggle) {
        // The sibling index starts at 0 and the days at 1, so the fourth tab is day 4. TabOf finds
        // the tabs by name instead, so their names and their order in the layout must agree.
        currentDay = toggle.GetObject().SiblingIndex() + 1;
        Refresh(true, 0);
    });
    LoadPictures();
    // The board of the seven days comes first as long as it is open and its last reward hasn't
    // been taken. After that the daily board is the first one, though the other can still be
    // chosen while it is open.
    const bool isWeekOpen = Missions().SevenDaysMissionEnable() &&
                            Missions().SevenDayLastRewardState() != Msg::DailyMissionState_PointTaken;
    mode = isWeekOpen ? Mode::Days : Mode::Normal;
    Refresh(true, 0);
    // The day is over, but the server hasn't sent the new one. This request brings it; if the connection was
    // lost, the request first logs in anew.
    if (DateTimeUtil::GetLeftTimeSpan(Missions().NextRefreshTime()) <= TimeSpan())
        WebApiRequest<Msg::SyncPlayerDataAns>::Request(Msg::SyncPlayerDataReq());
}

void SceneDailyMission::BindButtons() {
    // Makes the tap handler for a board. The board is copied into the inner function, which runs
    // long after this one has returned.
    const auto showBoard = [this](Mode board) {
        return [this, board] {
            mode = board;
            Refresh(true, 0);
        };
    };
    BindTap(*startBtn, UiSound::None, [this] {
        DialogHeaderPopup::TellAt(startBtn->GetObject(), Localize("daily_mission_text_2"), true);
    });
    BindTap(*btnHome, [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); });
    BindTap(*btnAllReward, UiSound::Play_ui_select_c, [this] { GetAllReward(); });
    BindTap(*specialBtn, UiSound::Play_ui_select_c, showBoard(Mode::Days));
    BindTap(*dailyBtn, UiSound::Play_ui_select_c, showBoard(Mode::Normal));
    BindTap(*charaInfo, UiSound::Play_ui_select_c, [] {
        const PackObj& reward = Missions().LastRewardFor7DaysMission;
        PackObjHelper::ShowInfoDialog(reward.Type, reward.Id, {}, /*charaLvMax=*/true);
    });
    lastReward->SetBtnEvent(
        [this](engine::Button& tapped) {
            // The view also reports taps on its disabled button, which are left out here. The
            // mission id 0 asks for the last reward, which belongs to no single mission.
            if (&tapped != lastReward->BtnDisable())
                StartRoutine(Finish7DaysMissionTask(0, Missions().LastRewardFor7DaysMission));
        },
        UiSound::Play_ui_select_c);
}

void SceneDailyMission::LoadPictures() {
    Load(SevenDaysTitle, "days_mission_title");
    // The reward's id is used as that of a character, so the last reward must be one.
    SevenDaysLastRewardCharacter.Load(&AssetManager::AsyncLoadCharaFullImage,
                                      Missions().LastRewardFor7DaysMission.Id);
}

// The callers use the result without a check, so the layout must contain a tab for each day from
// Tab1 on.
engine::Object* SceneDailyMission::TabOf(int day) const {
    return _daysTabGroup->GetObject().FindChild(Format("Tab{0}", day));
}

// --- The boards ------------------------------------------------------------------------------------------

void SceneDailyMission::Refresh(bool isUseAnimation, float duration) {
    const DailyMissionDataManager& missions = Missions();
    missions.SetSevenDaysMissionShowed();
    // Update compares this time with the clock. It must be read anew here, or Update would go on
    // seeing the end of the old day.
    nextAutoRefreshTime = missions.NextRefreshTime();
    const bool isWeekOpen = missions.SevenDaysMissionEnable();
    specialBtn->GetObject().SetActive(isWeekOpen);
    dailyBtn->GetObject().SetActive(isWeekOpen);
    // The seven days may end while their board is shown. The mode must be corrected before the
    // lines below use it to switch the boards.
    if (!isWeekOpen) mode = Mode::Normal;
    // After the first week there is nothing to choose from, and the day's board takes that place, too.
    constexpr float ChoiceHeight = 86;
    normalMissionBase->place.SetOffsets({}, {0, isWeekOpen ? 0 : ChoiceHeight});
    normalMissionBase->SetActive(mode == Mode::Normal);
    daysMissionBase->SetActive(mode == Mode::Days);
    sevenBG->SetActive(mode == Mode::Days);
    ShowBadge(Need(specialBtn->GetObject(), "Badge"), missions.GetSevenDaysBadgeNum());
    ShowBadge(Need(dailyBtn->GetObject(), "Badge"), missions.GetBadgeNum());
    Need(specialBtn->GetObject(), "Chosen").SetActive(mode == Mode::Days);
    Need(dailyBtn->GetObject(), "Chosen").SetActive(mode == Mode::Normal);

    // The entries point into the lists of the data manager and own nothing, so they are valid only
    // as long as those rows stay in place.
    std::vector<Mission> list;
    // A day that isn't open yet gives an empty list, even if its tab is chosen.
    if (mode == Mode::Days) {
        RefreshDays();
        for (const SevenDaysMissionMst& mission : missions.SevenDaysMissionMstList)
            if (mission.day == currentDay && currentDay <= missions.SevenDaysMissionOpened())
                list.emplace_back(&mission);
    } else {
        RefreshDaily(duration);
        for (const DailyMissionMst& mission : missions.DailyMissionMstList)
            if (mission.IsEnable()) list.emplace_back(&mission);
    }
    ShowList(mode == Mode::Days ? *daysScroller : *dailyScroller, std::move(list), isUseAnimation);
}

// Missions whose reward can be taken come first, those whose reward has been taken last.
void SceneDailyMission::ShowList(engine::RecyclingList& list, std::vector<Mission> missions,
                                 bool isUseAnimation) {
    // The order is a number first and the id second. With mission 5 taken, 7 finished and 2 open,
    // the keys are (2, 5), (-1, 7) and (0, 2), so the list shows 7, 2, 5.
    std::ranges::sort(missions, {}, [](const Mission& mission) {
        const int32_t state = StateOf(mission);
        const int order = state == Msg::DailyMissionState_Finished      ? -1
                          : state == Msg::DailyMissionState_NotFinished ? 0
                                                                        : 2;
        return std::pair(order, IdOf(mission));
    });
    // Replaced before the list is refreshed, because the cells read missions_ by their index.
    missions_ = std::move(missions);
    RecycleScrollerExtension::RefreshList(list, isUseAnimation);
}

void SceneDailyMission::RefreshDaily(float duration) {
    // Begins with 1, so that the divisions by it are valid even without any bonus.
    int32_t maxPoint = 1;
    for (const DailyMissionBounsMst& bonus : Missions().DailyMissionBounsMstList)
        maxPoint = std::max(maxPoint, bonus.point);
    // The icons are made once and then just updated. BeginNewDay empties the list to have them
    // made again.
    if (rewardIcons.empty()) MakeRewardIcons(maxPoint);
    for (const RewardIcon& icon : rewardIcons) icon.Setup();
    btnAllReward->SetInteractable(
        std::ranges::any_of(rewardIcons, [](const RewardIcon& icon) { return icon.mst->Takable(); }));

    const int32_t points = PlayerManager::Player()->ProfileComp->DailyMissionData.DailyMissionPoint;
    currentPoint->SetText(std::to_string(points));
    // 60 points of 100 fill 0.6 of the bar. Points above the highest bonus leave it full.
    const float part = std::min(1.f, static_cast<float>(points) / static_cast<float>(maxPoint));
    // An older animation must end first, or it would go on writing its own values over the new
    // ones.
    filling_.Kill();
    if (duration <= 0) return progressBar->SetFill(part);
    filling_ = engine::Tweens::Run(*this, progressBar->Fill(), part, duration,
                                   [this](float fill) { progressBar->SetFill(fill); });
}

void SceneDailyMission::MakeRewardIcons(int32_t maxPoint) {
    engine::Object& bar = *rewardPrefab->Parent();
    for (const DailyMissionBounsMst& bonus : Missions().DailyMissionBounsMstList) {
        engine::Object* made = engine::Layout::Clone(*rewardPrefab, &bar, Format("Reward{0}", bonus.id));
        if (!made) return;
        made->SetActive(true);
        const float part = static_cast<float>(bonus.point) / static_cast<float>(maxPoint);
        // The icon stands where the bar will be when its points are reached: a bonus at 40 of 100
        // on a bar 500 wide goes to 200. Rounding puts it on a whole unit.
        made->place.SetX(std::nearbyint(part * bar.place.Size().x));
        const RewardIcon& icon = rewardIcons.emplace_back(RewardIcon{made, &bonus});
        // The handler keeps its own copy of the icon. A reference into rewardIcons would break as
        // soon as the vector grows and moves its elements.
        BindTap(*made->Get<engine::Button>(), UiSound::None, [this, icon] { OnClickRewardIcon(icon); });
    }
}

void SceneDailyMission::RewardIcon::Setup() const {
    // The two pictures belong to the scene, which is found by going up the tree, so the icon must
    // already hang below it.
    const auto* scene = go->GetAbove<SceneDailyMission>();
    Need<engine::Text>(*go, "Point").SetText(std::to_string(mst->point));
    Need<engine::Image>(*go, "Icon")
        .SetSprite(engine::LoadSprite(mst->Taken() ? scene->openIcon.Get() : scene->closeIcon.Get()));
    Need(*go, "Attention").SetActive(mst->Takable());
}

void SceneDailyMission::RefreshDays() {
    const DailyMissionDataManager& missions = Missions();
    const int opened = missions.SevenDaysMissionOpened();
    int completedDays = 0;
    for (int day = 1; day <= SevenDays; ++day) {
        engine::Object& tab = *TabOf(day);
        // Missions of other days pass the test, so just those of this day decide. Finished isn't
        // enough: the rewards must have been taken. A day without missions counts as complete.
        const bool isComplete =
            std::ranges::all_of(missions.SevenDaysMissionMstList, [day](const auto& mission) {
                return mission.day != day || StateOf(&mission) == Msg::DailyMissionState_PointTaken;
            });
        Need(tab, "Lock").SetActive(day > opened);
        Need(tab, "Check").SetActive(isComplete);
        // A locked day shows no number, even if the manager counts something for it.
        ShowBadge(Need(tab, "Badge"), day > opened ? 0 : missions.GetSevenDaysBadgeNum(day));
        completedDays += isComplete;
    }
    progress->SetText(Localize("days_mission_progress", completedDays));
    // The last reward can be tapped in the finished state alone, so neither before the goal is
    // reached nor after the reward has been taken.
    lastReward->SetIsInteractable(missions.SevenDayLastRewardState() == Msg::DailyMissionState_Finished);
}

// --- Taking ----------------------------------------------------------------------------------------------

void SceneDailyMission::OnClickMission(const Mission& mission) {
    // The state is read at the tap. An open mission leads to its link, a finished one is taken,
    // and a taken one does nothing.
    const int32_t state = StateOf(mission);
    if (state == Msg::DailyMissionState_NotFinished)
        return JumpHelper::Exec(std::visit([](const auto* row) { return row->link; }, mission));
    if (state != Msg::DailyMissionState_Finished) return;
    // A mission of the week brings its reward along for the dialog. A daily mission gives points,
    // which the bar shows, so its id is enough.
    if (const auto* const* ofWeek = std::get_if<const SevenDaysMissionMst*>(&mission)) {
        StartRoutine(Finish7DaysMissionTask((*ofWeek)->id, (*ofWeek)->reward));
    } else {
        StartRoutine(FinishDailyMissionTask(IdOf(mission)));
    }
}

engine::Routine SceneDailyMission::FinishDailyMissionTask(int32_t missionId) {
    Msg::FinishDailyMissionTaskReq message;
    message.set_mission_id(missionId);
    if (!co_await AskServer<Msg::FinishDailyMissionTaskAns>(message)) co_return;
    // The row moves to its new place without animation, while the bar slides to the new points in
    // 0.3 seconds.
    Refresh(false, 0.3f);
}

// The reward is passed by value, because the routine goes on after the caller has returned and
// needs it once the answer is there.
engine::Routine SceneDailyMission::Finish7DaysMissionTask(int32_t missionId, PackObj reward) {
    Msg::TakeSevenDaysMissionRewardReq message;
    message.set_mission_id(missionId);
    if (!co_await AskServer<Msg::TakeSevenDaysMissionRewardAns>(message)) co_return;
    ShowRewards({reward});
    Refresh(false, 0.3f);
}

void SceneDailyMission::OnClickRewardIcon(const RewardIcon& icon) {
    if (icon.mst->Takable()) {
        // A single icon takes the same way as all of them together, as a list of one.
        StartRoutine(TakeRewards({icon}));
        return;
    }
    // The popup stands at the icon, so the icon's place is converted from the world to the screen.
    const engine::Vec2 place = engine::Canvas::Of(*icon.go)->WorldToScreen(icon.go->place.WorldPosition());
    DialogManager::Instance()->OpenDialog<DialogDailyMissionRewardPopup>(
        DialogType::DailyMissionRewardPop, [&](auto& dialog) { dialog.Set(place, *icon.mst); });
}

void SceneDailyMission::GetAllReward() {
    std::vector<RewardIcon> takable;
    for (const RewardIcon& icon : rewardIcons)
        if (icon.mst->Takable()) takable.push_back(icon);
    // Taken in the order of the bar, from the fewest points to the most, with the id deciding
    // between equals.
    std::ranges::sort(takable, {},
                      [](const RewardIcon& icon) { return std::pair(icon.mst->point, icon.mst->id); });
    if (!takable.empty()) StartRoutine(TakeRewards(std::move(takable)));
}

// The icons are copies, so the routine doesn't depend on rewardIcons while it waits for the
// server.
engine::Routine SceneDailyMission::TakeRewards(std::vector<RewardIcon> icons) {
    // Collected over the requests, so that the player sees one dialog with everything instead of
    // one for each icon.
    std::vector<Msg::PackObjData> rewards;
    for (const RewardIcon& icon : icons) {
        Msg::TakeDailyMissionRewardReq message;
        message.set_reward_id(icon.mst->id);
        // The requests go one after the other, each waiting for its answer. A refusal ends the
        // routine, and the remaining icons aren't requested.
        if (!co_await AskServer<Msg::TakeDailyMissionRewardAns>(message)) co_return;
        // Redrawn right after its own answer, so the icons open one by one while the later
        // requests are still running.
        icon.Setup();
        rewards.insert(rewards.end(), icon.mst->rewards.begin(), icon.mst->rewards.end());
    }
    ShowRewards(rewards);
    Refresh(false, 0);
}

// --- Time ------------------------------------------------------------------------------------------------

void SceneDailyMission::Update() {
    Player* player = PlayerManager::Player();
    // Without a login the player's times aren't used. While wait is set, the texts stand still,
    // too.
    if (wait || !player || player->GetLoginState() != LoginState::Logined) return;
    const auto left = [](int64_t time) { return DateTimeUtil::GetLeftTimeSpan(time); };
    // A time of 0 or less means that there is no end of the day to watch for.
    if (nextAutoRefreshTime > 0 && left(nextAutoRefreshTime) <= TimeSpan()) {
        // Set before the routine starts. Otherwise Update would start another one in the next
        // frame, since the time stays in the past until the new data is there.
        wait = true;
        StartRoutine(BeginNewDay());
        return;
    }
    const TimeSpan toReset = left(player->ProfileComp->DailyMissionData.DailyMissionNextResetTime);
    remainTime->SetText(
        Localize("daily_mission_text_1", toReset.Hours(), toReset.Minutes(), toReset.Seconds()));
    const TimeSpan toEnd = left(player->ProfileComp->SevenDaysMissionEndTime());
    remainTime7Days->SetText(
        Localize("daily_mission_text_4", toEnd.Days(), toEnd.Hours(), toEnd.Minutes(), toEnd.Seconds()));
}

engine::Routine SceneDailyMission::BeginNewDay() {
    constexpr double Timeout = 20;  // seconds
    const double end = engine::Clock::Time() + Timeout;
    // The new day's data may come late: the server's day begins a moment later, or another request is
    // running. After the timeout the player is led home, but not while he is in the shop.
    while (DateTimeUtil::GetLeftTimeSpan(Missions().NextRefreshTime()) <= TimeSpan()) {
        Player& player = *PlayerManager::Player();
        // There is hope as long as the connection holds and the 20 seconds aren't over.
        const bool mayCome = player.IsConnected() && engine::Clock::Time() < end;
        // Even without hope the loop goes on while a request is open or the shop or a story is
        // loaded, and leaves at the first round in which none of this is so.
        if (!mayCome && !ServerRequests::Instance()->AreOpen() &&
            !TransitionManager::Instance()->IsShopOrStoryLoaded()) {
            // A scene change that is under way must end first. The flag wait stays set on this way
            // out, so Update doesn't begin the routine again before the scene is gone.
            co_await TransitionManager::WhenFree();
            TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE);
            co_return;
        }
        // Asks again in each round, with half a second between them, until the manager's refresh
        // time lies in the future.
        player.SendSyncMsgToServer();
        co_await engine::Seconds(0.5f);
    }
    ShowMessage("DailyMission_Update", Guard([this] {
                    // The icons point to the bonuses of the old day. Their objects are destroyed
                    // before the list is emptied, since the list is what leads to them. With the
                    // list empty, RefreshDaily makes new ones.
                    for (const RewardIcon& icon : rewardIcons) icon.go->Destroy();
                    rewardIcons.clear();
                    Refresh(true, 0);
                    // Released last: Refresh has just stored the new end of the day, so Update
                    // doesn't take the old one for a reason to start again.
                    wait = false;
                }));
}

void SceneDailyMission::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::AndroidBackKey)
        TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f);
}

}  // namespace game::item
