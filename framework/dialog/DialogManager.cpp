/*
 * Creates dialogs from layouts, keeps the open ones in _dialogInstances, and takes them away
 * again. Create locks the input, instantiates the layout, lets setUp fill it, then lists the
 * dialog and fades it in. A close runs through StartClosing, FadeOut, the close action and
 * FinishClosing, with the id in _dialogCloseList meanwhile. RefreshTaps derives the blocker and
 * the raycaster from these two lists, so it has to follow every change to them. PutBehind lowers
 * dialogs under a view, and BringBack raises them when that view is gone.
 */
#include "framework/dialog/DialogManager.h"

#include <algorithm>

#include "engine/assets/Layout.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/graphics/Canvas.h"
#include "engine/system/Input.h"
#include "framework/dialog/MessageBox.h"
#include "framework/util/CatchAndLog.h"

namespace game {

using engine::Object;
using engine::Ref;

namespace {

constexpr float BackKeyPause = 0.3f;  // seconds in which further presses are dropped

// For each type of dialog, in the order of DialogType: the attribute of DialogManager that names its layout,
// and the layout if the scene doesn't set that attribute.
struct DialogPath {
    const char* field;
    const char* layout;
};
constexpr DialogPath Paths[] = {
    {"_dialogOkYesNo", "dialog/OkYesNo"},
    {"_dialogOkClose", "dialog/OkClose"},
    {"_dialogSimple", "dialog/Simple"},
    {"_dialogHeaderPop", "dialog/HeaderPop"},
    {"_dialogAppAgreement", "dialog/AppAgreement"},
    {"_dialogAppAgreementSimple", "dialog/AppAgreementSimple"},
    {"_dialogPuzzleLose", "dialog/PuzzleLose"},
    {"_dialogPuzzleClear", "dialog/PuzzleClear"},
    {"_dialogPuzzleContinue", "dialog/PuzzleContinue"},
    {"_dialogPvpResult", "dialog/PvpResult"},
    {"_dialogPvpRank", "dialog/PvpRank"},
    {"_dialogPvpRankReward", "dialog/PvpRankReward"},
    {"_dialogPvpGetElixir", "dialog/PvpGetElixir"},
    {"_dialogPvpReroll", "dialog/PvpReroll"},
    {"_dialogBuildingSelect", "dialog/BuildingSelect"},
    {"_dialogBuildingUpgrade", "dialog/BuildingUpgrade"},
    {"_dialogBuildingMore", "dialog/BuildingMore"},
    {"_dialogBuildingForge", "dialog/BuildingForge"},
    {"_dialogBuildingInsuffcient", "dialog/BuildingInsuffcient"},
    {"_dialogBuildingAlready", "dialog/BuildingAlready"},
    {"_dialogBuildingOption", "dialog/BuildingOption"},
    {"_dialogBuildingRaid", "dialog/BuildingRaid"},
    {"_dialogBuildingResearch", "dialog/BuildingResearch"},
    {"_dialogBuildingExecute", "dialog/BuildingExecute"},
    {"_dialogBuildingResult", "dialog/BuildingResult"},
    {"_dialogBuildingEquip", "dialog/BuildingEquip"},
    {"_dialogBuildingDetail", "dialog/BuildingDetail"},
    {"_dialogBuildingLevelUp", "dialog/BuildingLevelUp"},
    {"_dialogBuildingWarning", "dialog/BuildingWarning"},
    {"_dialogBuildingItemInfo", "dialog/BuildingItemInfo"},
    {"_dialogQuestDetail", "dialog/QuestDetail"},
    {"_dialogQuestSkp", "dialog/QuestSkip"},
    {"_dialogItemUseStamina", "dialog/ItemUseStaminaRecovery"},
    {"_dialogItemUseBooster", "dialog/ItemUseBooster"},
    {"_dialogItemGetInfo", "dialog/ItemGetInfo"},
    {"_dialogItemGetInfoWithoutCloseBtn", "dialog/ItemGetInfo"},  // unused
    {"_dialogGeneralItemGetInfo", "dialog/ItemGeneralItemInfo"},
    {"_dialogShopBuyResource", "dialog/ShopBuyResource"},
    {"_dialogShopBuyMultiResource", "dialog/ShopBuyMultiResource"},
    {"_dialogShopBuyBattleItem", "dialog/ShopBuyBattleItem"},
    {"_dialogShopVip", "dialog/ShopVip"},
    {"_dialogShopGiftPackConfirm", "dialog/ShopGiftPackConfirm"},
    {"_dialogShopGiftPackConfirm2", "dialog/ShopGiftPackConfirm2"},
    {"_dialogShopAvator", "dialog/ShopAvator"},
    {"_dialogShopBuyResult", "dialog/ShopBuyResult"},
    {"_dialogShopBuyItemFromHome", "dialog/ShopBuyItemFormHome"},
    {"_dialogShopVipDesc", "dialog/ShopVipDesc"},
    {"_dialogTakeVipReward", "dialog/TakeVipReward"},
    {"_dialogSocialPlayerInfo", "dialog/SocialPlayerInfo"},
    {"_dialogSocialGuildInfo", "dialog/SocialGuildInfo"},
    {"_dialogSocialGuildBreak", "dialog/SocialGuildBreak"},
    {"_dialogSocialGuildSetting", "dialog/SocialGuildSetting"},
    {"_dialogSocialGuildSearch", "dialog/SocialGuildSearch"},
    {"_dialogSocialGuildLanguage", "dialog/SocialGuildLanguage"},
    {"_dialogSocialGuildMemberSetting", "dialog/SocialGuildMemberSetting"},
    {"_dialogSocialChatBlock", "dialog/SocialChatBlock"},
    {"_dialogSocialChatReport", "dialog/SocialChatReport"},
    {"_dialogSocialLeaderBoard", "dialog/SocialLeaderBoard"},
    {"_dialogGachaPopup", "dialog/GachaPopup"},
    {"_dialogTutorial", "dialog/Tutorial"},
    {"_dialogTutorialCircle", "dialog/TutorialCircle"},
    {"_dialogWebview", "dialog/Webview"},
    {"_dialogTextView", "dialog/TextView"},
    {"_dialogPlayerName", "dialog/PlayerName"},
    {"_dialogPlayerLevelup", "dialog/PlayerLevelup"},
    {"_dialogProfileInfo", "dialog/ProfileInfo"},
    {"_dialogOption", "dialog/Option"},
    {"_dialogOptionHelp", "dialog/OptionHelp"},
    {"_dialogLoginbonus", "dialog/LoginBonus"},
    {"_dialogLoginbonusGetReward", "dialog/LoginBonusGetReward"},
    {"_dialogLoginbonusGetRewardOne", "dialog/LoginBonusGetRewardOne"},
    {"_dialogLoading", "dialog/Loading"},
    {"_dialogAccount", "dialog/Acount"},
    {"_dialogCheckMessage", "dialog/CheckMessage"},
    {"_dialogAccountSwitch", "dialog/SwitchAccount"},
    {"_dialogCommunity", "dialog/Community"},
    {"_dialogChargeFreeGem", "dialog/ChargeFreeGem"},
    {"_dialogTitan", "dialog/Titan"},
    {"_dialogTitanMoreLog", "dialog/TitanMoreLog"},
    {"_dialogAchievementDetail", "dialog/AchievementDetail"},
    {"_dialogGiftBoxDetail", "dialog/GiftBoxDetail"},
    {"_dialogGiftBoxRecieve", "dialog/GiftBoxRecieve"},
    {"_dialogNews", "dialog/News"},
    {"_dialogEventPopup", "dialog/EventPopup"},
    {"_dialogRecieveRewards", "dialog/RecieveRewards"},
    {"_dialogReviewHaveFun", "dialog/ReviewHaveFun"},
    {"_dialogReviewFeedback", "dialog/ReviewFFeedback"},
    {"_dialogReviewToStore", "dialog/ReviewToStore"},
    {"_dialogDailyMissionRewardPop", "dialog/DailyMissionRewardPop"},
    {"_dialogCirclingDungeonRewardList", "dialog/CirclingDungeonRewardList"},
    {"_dialogCirclingDungeonInfo", "dialog/CirclingDungeonInfo"},
    {"_dialogGrowthFund", "dialog/GrowthFund"},
    {"_dialogAvatarPreview", "dialog/AvatarPreview"},
    {"_dialogBuyAvatar", "dialog/ShopBuyAvatar"},
    {"_dialogItemGetInfoMini", "dialog/ItemGetInfoMini"},
    {"_dialogVipPopup", "dialog/VipPopup"},
};
// Catches a missing or surplus row, but not two rows in the wrong order. A new type needs its row
// at the same place as in the enum.
static_assert(std::size(Paths) == static_cast<size_t>(DialogType::Count));

int32_t DIALOG_ID = 0;  // of the next dialog; never reused while the process lives

// If the action throws, the dialog still has to close, and the game to take taps again.
void RunCloseAction(const DialogManager::Action& action) {
    if (action) CatchAndLog("when a dialog closed", action);
}

}  // namespace

DialogManager::DialogManager() {
    // The position in _dialogPathDict is the number of the type, which LoadDialogPrefab relies on.
    for (const DialogPath& path : Paths) _dialogPathDict.emplace_back(this, path.field, path.layout);
}

// No dialog is listed at the start, so this takes the blocker away and makes the raycaster
// touchable.
void DialogManager::Start() { RefreshTaps(); }

// --- Opening ---------------------------------------------------------------------------------------------

std::shared_ptr<const engine::Layout> DialogManager::LoadDialogPrefab(DialogType type) {
    return engine::Layout::Load(_dialogPathDict[static_cast<size_t>(type)].Get());
}

DialogBehaviour* DialogManager::CreateDialog(DialogType type, SetUp setUp, Action onClose) {
    // While an overlay dialog is there, an ordinary one joins its layer; otherwise it would open
    // underneath.
    Object& layer = _overlayLayer->ChildCount() > 0 ? *_overlayLayer : *_dialogLayer;
    return Create(type, layer, std::move(setUp), std::move(onClose));
}

DialogBehaviour* DialogManager::CreateOverlayDialog(DialogType type, SetUp setUp, Action onClose) {
    return Create(type, *_overlayLayer, std::move(setUp), std::move(onClose));
}

DialogBehaviour* DialogManager::Create(DialogType type, Object& layer, SetUp setUp, Action onClose) {
    // Held by this variable until the dialog is listed, then by its entry. An early return lets go
    // of it by itself.
    InputLock input(InputLock::What::Native);
    // Closes the way for taps before the layout loads. Each way out has to undo this through
    // RefreshTaps; on success the end of the fade does.
    _dialogBlocker->SetActive(true);
    _dialogRaycaster->SetTouchable(false);

    const auto layout = LoadDialogPrefab(type);
    Object* object = layout ? layout->Instantiate(&layer) : nullptr;
    const Ref<DialogBehaviour> dialog = object ? object->Get<DialogBehaviour>() : nullptr;
    if (!dialog) {
        engine::Log::Error("The dialog of type {0} can't be shown", type);
        // The layout may exist but lack a DialogBehaviour; its object must not stay behind.
        if (object) object->Destroy();
        RefreshTaps();
        return nullptr;
    }
    try {
        // Here Id is still -1 and the dialog isn't listed, so a Close() from setUp finds nothing
        // to close.
        if (setUp) setUp(*dialog);
    } catch (const std::exception& error) {
        engine::Log::Error("The dialog of type {0} can't be set up: {1}", type, error.what());
        // setUp may have destroyed the dialog before it threw; the Ref is empty then.
        if (dialog) object->Destroy();
        RefreshTaps();
        return nullptr;
    }
    dialog->Id = DIALOG_ID++;
    dialog->Type = type;
    // Assigned after setUp, so an OnCloseAction that setUp puts there is lost. It has to come in
    // through onClose, or be set later, as DialogOkClose does on a tap.
    dialog->OnCloseAction = std::move(onClose);
    // Listed before the fade, because some dialogs, such as DialogLoading, call onComplete at
    // once. The callback must find the entry then, or isFadingIn would never be cleared and taps
    // would stay off.
    _dialogInstances.push_back({dialog, dialog->Id, std::move(input)});
    // Keeps the id instead of the entry: the vector may move its entries, or lose this one, before
    // the fade ends.
    dialog->FadeIn([this, id = dialog->Id] {
        if (const auto open = Find(id); open != _dialogInstances.end()) open->isFadingIn = false;
        RefreshTaps();
    });
    return dialog.Get();
}

void DialogManager::LogOtherClass(DialogType type) {
    engine::Log::Error("The dialog of type {0} isn't of the class that fills it", type);
}

DialogYesNoOk* DialogManager::CreateOkYesNoDialog(MessageStyle style, std::string_view titleId,
                                                  std::string_view contentId, Action okAction,
                                                  Action yesAction, Action noAction) {
    return CreateOkYesNoDialog(style, titleId, contentId, {}, {}, {}, std::move(okAction),
                               std::move(yesAction), std::move(noAction));
}

DialogYesNoOk* DialogManager::CreateOkYesNoDialog(MessageStyle style, std::string_view titleId,
                                                  std::string_view contentId, std::string_view okText,
                                                  std::string_view yesText, std::string_view noText,
                                                  Action okAction, Action yesAction, Action noAction) {
    // Moving the actions out of the captured parameters is possible because Create calls setUp at
    // most once, and before it returns. If the dialog can't be created, the cast passes the null
    // pointer on.
    return dynamic_cast<DialogYesNoOk*>(CreateDialog(DialogType::OkYesNo, [&](DialogBehaviour& dialog) {
        if (auto* box = dynamic_cast<DialogYesNoOk*>(&dialog))
            box->Set(style, titleId, contentId, okText, yesText, noText, std::move(okAction),
                     std::move(yesAction), std::move(noAction));
    }));
}

// --- Closing ---------------------------------------------------------------------------------------------

void DialogManager::CloseDialog(int32_t id) {
    const auto open = Find(id);
    // An id that is unknown or already gone is ignored, so callers may close twice.
    if (open != _dialogInstances.end() && open->dialog) StartClosing(*open->dialog);
}

void DialogManager::CloseTopDialog() {
    // Takes the newest entry even if it lies behind a view, and bypasses the dialog's own Close().
    // So this also closes a DialogLoading, which refuses the back key.
    if (!_dialogInstances.empty() && _dialogInstances.back().dialog)
        StartClosing(*_dialogInstances.back().dialog);
}

void DialogManager::StartClosing(DialogBehaviour& dialog) {
    // The insert fails when the dialog is already closing. Thus a second tap starts no second
    // fade, and the close action runs once.
    if (!_dialogCloseList.insert(dialog.Id).second) return;
    RefreshTaps();
    // Holds a Ref, since CloseAllDialog may destroy the dialog during the fade; the callback then
    // has nothing left to do.
    dialog.FadeOut([this, closing = Ref<DialogBehaviour>(dialog)] {
        if (!closing) return;
        // The close action is read only now, since buttons set it just before they close the dialog. It may
        // close all dialogs itself, this one included, and must not run a second time then.
        const int32_t id = closing->Id;
        RunCloseAction(std::exchange(closing->OnCloseAction, {}));
        // Goes by the id noted before, because the action may have destroyed the dialog.
        FinishClosing(id);
    });
}

void DialogManager::FinishClosing(int32_t id) {
    const auto open = Find(id);
    // Erased even if the entry is gone. An id left here would keep the raycaster off for good.
    _dialogCloseList.erase(id);
    if (open != _dialogInstances.end()) {
        // Moved out, so that the entry has left the list before the object is destroyed. The input
        // lock goes with it, and ends with this block.
        const Open closed = std::move(*open);
        _dialogInstances.erase(open);
        if (closed.dialog) closed.dialog->GetObject().Destroy();
    }
    RefreshTaps();
}

void DialogManager::CloseAllDialog() {
    // A close action may open or close dialogs itself. So each dialog leaves the list before its action runs,
    // and dialogs that were opened meanwhile are closed without their actions.
    const size_t count = _dialogInstances.size();
    // A fixed list of ids, oldest first, because the actions change _dialogInstances. Say 4, 5 and
    // 6 are open and the action of 4 calls this method again: the inner call removes 5 and 6, and
    // the outer loop then skips both.
    std::vector<int32_t> ids;
    for (const Open& open : _dialogInstances) ids.push_back(open.id);
    for (size_t i = 0; i < count; ++i) {
        const auto open = Find(ids[i]);
        if (open == _dialogInstances.end()) continue;
        const Open closed = std::move(*open);
        _dialogInstances.erase(open);
        // A dialog may be in the middle of its fade; its id must not outlast it.
        _dialogCloseList.erase(closed.id);
        if (!closed.dialog) continue;
        // Runs a copy, since the action may destroy the dialog that owns the original.
        RunCloseAction(Action(closed.dialog->OnCloseAction));
        // Asked again, because the action may have destroyed the object.
        if (closed.dialog) closed.dialog->GetObject().Destroy();
    }
    // What is left was opened by the actions. The exchange empties the member before the first
    // object goes.
    for (const Open& opened : std::exchange(_dialogInstances, {}))
        if (opened.dialog) opened.dialog->GetObject().Destroy();
    _dialogCloseList.clear();
    RefreshTaps();
}

void DialogManager::CloseFront() {
    // Collected first, because Close() may change _dialogInstances at once, which would break a
    // loop over it. The Refs show which dialogs an earlier Close() has already destroyed.
    std::vector<Ref<DialogBehaviour>> front;
    for (const Open& open : _dialogInstances)
        if (!open.lowered && !_dialogCloseList.contains(open.id)) front.push_back(open.dialog);
    for (const auto& dialog : front)
        if (dialog) dialog->Close();
}

// --- Taps and the back key -------------------------------------------------------------------------------

void DialogManager::RefreshTaps() {
    // A closing dialog still counts, so the blocker stays until FinishClosing has removed it.
    _dialogBlocker->SetActive(Front() != nullptr);
    // Dialogs take no taps while one of them is fading in or closing.
    _dialogRaycaster->SetTouchable(_dialogCloseList.empty() &&
                                   std::none_of(_dialogInstances.begin(), _dialogInstances.end(),
                                                [](const Open& open) { return open.isFadingIn; }));
}

// The result holds until the list next changes; compare it with end() before use.
std::vector<DialogManager::Open>::iterator DialogManager::Find(int32_t id) {
    return std::find_if(_dialogInstances.begin(), _dialogInstances.end(),
                        [&](const Open& open) { return open.id == id; });
}

DialogManager::Open* DialogManager::Front() {
    // Searches from the newest to the oldest. The pointer becomes invalid when the list changes.
    const auto front = std::find_if(_dialogInstances.rbegin(), _dialogInstances.rend(),
                                    [](const Open& open) { return !open.lowered; });
    return front == _dialogInstances.rend() ? nullptr : &*front;
}

void DialogManager::PutBehind(const engine::Component& view) {
    constexpr engine::Sorting BehindViews{engine::SortingLayer::Default, 25};  // the shop has 26, popups 30
    for (Open& open : _dialogInstances) {
        // Skips dialogs that already lie behind a view: they keep the view they wait for, and get
        // no second canvas.
        if (open.lowered || !open.dialog || _dialogCloseList.contains(open.id)) continue;
        if (open.dialog->Type == DialogType::Tutorial) continue;  // stays in front: it points at the view
        // Kept as a Ref that empties when the view is destroyed, which is the sign for BringBack.
        open.inFront = view;
        // A canvas of its own lets the dialog be sorted apart from its layer. The same pointer
        // marks the entry as lowered.
        open.lowered = open.dialog->GetObject().Add<engine::Canvas>();
        open.lowered->SetSorting(BehindViews);
        // The view in front needs the input that this dialog had locked.
        open.input.Release();
    }
    // If all dialogs are lowered now, Front() is null and the blocker goes too, so that it doesn't
    // lie over the view.
    RefreshTaps();
}

void DialogManager::BringBack() {
    bool isAnyBack = false;
    for (Open& open : _dialogInstances) {
        // Passes over dialogs that were never lowered, and those whose view still exists.
        if (!open.lowered || open.inFront) continue;
        // Without its own canvas the dialog sorts with its layer again.
        open.lowered->GetObject().Remove(*open.lowered);
        open.lowered = nullptr;
        // Locks anew what PutBehind released.
        open.input = InputLock(InputLock::What::Native);
        isAnyBack = true;
    }
    // LateUpdate comes here each frame, so the refresh is kept for a real change.
    if (isAnyBack) RefreshTaps();
}

void DialogManager::Update() {
    // An untouchable raycaster means that a dialog is fading in or closing; a press during that
    // time is dropped, not kept for later.
    if (!IsBackKey || !_dialogRaycaster->IsTouchable() || !engine::Input::BackWentDown()) return;
    const Open* front = Front();
    if (!front || engine::Clock::Time() < nextBackKey_) return;
    // A press at 10.0 s blocks further ones until 10.3 s. The pause counts even if the dialog
    // refuses to close.
    nextBackKey_ = engine::Clock::Time() + BackKeyPause;
    if (front->dialog) front->dialog->Close();
}

// Not in Update: the back key that has just closed the view in front would also close the dialog behind it.
void DialogManager::LateUpdate() { BringBack(); }

void DialogManager::BringDialogTop(int32_t id) {
    // Changes the drawing order among siblings, not the order of _dialogInstances. The back key
    // therefore still goes to the newest dialog.
    for (const Open& open : _dialogInstances)
        if (open.id == id && open.dialog) open.dialog->GetObject().SetLast();
}

// Counts dialogs behind a view and those fading out, but not hidden ones. IsDialogInFront leaves
// the lowered ones out.
bool DialogManager::IsOpenDialog() const {
    return std::any_of(_dialogInstances.begin(), _dialogInstances.end(), [](const Open& open) {
        return open.dialog && open.dialog->GetObject().IsActiveSelf();
    });
}

bool DialogManager::IsDialogInFront() const {
    return std::any_of(_dialogInstances.begin(), _dialogInstances.end(), [](const Open& open) {
        return open.dialog && !open.lowered && open.dialog->GetObject().IsActiveSelf();
    });
}

// Unlike the two above, this also counts a hidden dialog. It stays true through the fade until the
// entry is removed.
bool DialogManager::IsOpen(int32_t id) const {
    return std::any_of(_dialogInstances.begin(), _dialogInstances.end(),
                       [&](const Open& open) { return open.id == id && open.dialog; });
}

DialogBehaviour* DialogManager::GetDialog(DialogType type) const {
    // With several of one type, the oldest is returned, even if it is closing.
    for (const Open& open : _dialogInstances)
        if (open.dialog && open.dialog->Type == type) return open.dialog.Get();
    return nullptr;
}

}  // namespace game
