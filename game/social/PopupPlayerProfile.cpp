/*
 * Runs the popup with the player's own profile. Open creates it and locks native input, and Close
 * releases the lock again. OnInitEvent binds the buttons, lets Refresh fill the card and starts a
 * timer for the boost's remaining time. The picture editor is a second screen of the same popup:
 * OpenEditor and CloseEditor switch between the two with an animation, and a picture chosen in the
 * scroller goes through ChangeIcon to the server and, once accepted, to the card through
 * ShowAvatar.
 */
#include "game/social/PopupPlayerProfile.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/Login.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/system/Input.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/HomeOverlay.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/social/ProfileStatistics.h"

namespace game {

using engine::Format;
using engine::Routine;

namespace {

bool IsInTown() {
    return TransitionManager::Instance()->CurrentSceneName() == TransitionManager::BUILDING_SCENE;
}

// Needs a player: the pointer is not tested here.
AvatarIconData OwnIcon() { return AvatarIconData(PlayerManager::Player()->BaseAttr->PersonalData.IconData); }

// If `picture` is missing, the old picture stays.
void SetPicture(engine::Image& part, const engine::SpriteRef& picture) {
    if (!picture) return;
    part.SetSprite(picture);
    part.GetObject().SetActive(true);
}

}  // namespace

// --- Coming and going ------------------------------------------------------------------------------------

PopupPlayerProfile* PopupPlayerProfile::Open() {
    // Refresh and the methods it calls use the player without testing for null, so without one the
    // popup isn't created.
    if (!PlayerManager::Player()) return nullptr;
    auto* popup =
        GameObjectUtil::CreatePrefab<PopupPlayerProfile>("Common/PopupPlayerProfile/PopupPlayerProfile");
    if (!popup) return nullptr;
    popup->OpenStart();
    // The lock belongs to this member, and OnSleep and Close give it up through it.
    popup->nativeInput_ = InputLock(InputLock::What::Native);
    if (IsInTown()) HomeOverlay::Get().ShowNavigation(false);
    return popup;
}

void PopupPlayerProfile::Close(bool isImmediately) {
    // All popups are closed immediately when a scene ends, also when that is only the shop on top. Then the
    // profile stays open.
    if (isImmediately && !TransitionManager::Instance()->IsChangeScene()) {
        // The shop may have added pictures, so the open editor is brought up to date.
        if (_avatarScroller) _avatarScroller->Refresh();
        return;
    }
    // Ignores a second call while the popup is closing. This relies on the order of PopupState:
    // CloseReady and the states after it belong to closing.
    if (State() >= PopupState::CloseReady) return;
    nativeInput_.Release();
    // An immediate close gets this far just when the scene is changing, and then the navigation
    // isn't brought back.
    if (!isImmediately && IsInTown()) HomeOverlay::Get().ShowNavigation(true);
    Popup::Close(isImmediately);
}

// Called when the shop opens or closes on top of the profile. The player may have bought pictures there.
void PopupPlayerProfile::OnSleep(bool isAsleep) {
    // Assigning an empty lock gives up the native one while the shop is on top. It is taken again
    // afterwards.
    nativeInput_ = isAsleep ? InputLock() : InputLock(InputLock::What::Native);
    if (!isAsleep && _avatarScroller) _avatarScroller->Refresh();
}

Routine PopupPlayerProfile::OnCloseAnimation() {
    // Without an animator there is nothing to wait for.
    if (!_animator) co_return;
    _animator->Play(AnimCloseState);
    co_await engine::Until([this] { return _animator->Time() >= 1; });
}

// Checks the back key itself, since the scene below doesn't react to it meanwhile.
void PopupPlayerProfile::Update() {
    if (State() != PopupState::Open || !engine::Input::BackWentDown()) return;
    // While something else is on top, the key isn't meant for the profile. Without these tests,
    // one press could close the profile underneath as well.
    if (!DialogManager::Instance()->IsDialogInFront() &&
        !TransitionManager::Instance()->IsShopOrStoryLoaded())
        Close(false);
}

void PopupPlayerProfile::OnInitEvent() {
    CommonFunc::ApplySafeArea(_header->place);
    CommonFunc::ApplySafeArea(_bottom->place);
    BindButtons();
    if (!IsInTown()) {
        _backBtnImage->SetSprite(engine::LoadSprite("AtlasUI/common/common_btnBack_icon"));
        _backBtnImage->GetObject().SetActive(true);
        _backBtnText->GetObject().SetActive(false);
    }
    Refresh();
    // The timer renews the boost's time alone. Calling Refresh each second would request the guild
    // and create the statistics again.
    Every(1, [this] { updateExpBuffLeftTime(); });
}

void PopupPlayerProfile::OnGameEvent(GameEventType, int64_t, const GameEventObject&) {
    // The type of the event isn't tested: each one writes the name anew, so a name changed
    // meanwhile appears.
    if (const Player* player = PlayerManager::Player())
        _playerName->SetText(player->BaseAttr->PersonalData.Name_Str);
}

void PopupPlayerProfile::BindButtons() {
    const auto open = [](DialogType dialog) { DialogManager::Instance()->CreateDialog(dialog); };
    BindDelayedTap(*_btnClose, [this] { Close(false); });
    BindDelayedTap(*_btnAvatar, [this] { OpenEditor(); });
    BindDelayedTap(*_btnDone, [this] { CloseEditor(); });
    BindDelayedTap(*_btnName, [open] { open(DialogType::PlayerName); });
    BindDelayedTap(*_btnPower, [open] { open(DialogType::ProfileInfo); });
    BindDelayedTap(*_btnMore, [] { TransitionManager::Instance()->LoadShopScene(); });
    BindDelayedTap(*_btnExpansion, UiSound::Play_ui_cancel, [] {});
}

// --- The card --------------------------------------------------------------------------------------------

void PopupPlayerProfile::Refresh() {
    // Meant to run once for each popup, since every call creates another ProfileStatistics below
    // _statistics.
    const Player& player = *PlayerManager::Player();
    ShowAvatar();
    const auto& guild = player.SocialAttr->GuildData;
    _guildName->SetText(guild.GuildName_Str);
    _guildPanel->SetActive(!guild.GuildName_Str.empty());
    // The name comes from the stored data and appears at once, while the icon has to wait for the
    // server. An empty name stands for no guild.
    if (!guild.GuildName_Str.empty()) StartRoutine(RequestGuild(guild.GuildId));
    _powerNum->SetText(std::to_string(CharaUtility::CalcDeckSumPower(1)));
    ShowLevel();
    _playerName->SetText(player.BaseAttr->PersonalData.Name_Str);
    _playerId->SetText(Format("ID:{0}", player.VobId));
    updateExpBuffLeftTime();
    if (auto* statistics = GameObjectUtil::CreatePrefab<ProfileStatistics>(
            "Common/PopupPlayerProfile/ProfileStatistics", _statistics.Get()))
        statistics->Refresh();
}

void PopupPlayerProfile::ShowAvatar() {
    const AvatarIconData icon = OwnIcon();
    int32_t charaId = icon.IconId;
    // The chosen icon need not be a character. Then the favourite character is shown, and if there
    // is none either, the id stays as it is.
    if (!CharaMstDataManager::Instance()->GetMstById(charaId)) {
        const Player& player = *PlayerManager::Player();
        const auto favourite = player.CharaAttr->GetCharaDataById(player.BaseAttr->Battle.FavoriteCharaId);
        if (favourite) charaId = favourite->CharaMstId;
    }
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return;
    SetPicture(*_charaIcon, assets->LoadCharacterIcon(charaId));
    SetPicture(*_border, assets->LoadAvatarBorder(icon.BorderId));
    SetPicture(*_pin, assets->LoadAvatarPin(icon.PinId));
}

void PopupPlayerProfile::ShowLevel() {
    const PlayerMstDataManager& rules = *PlayerMstDataManager::Instance();
    const auto& base = PlayerManager::Player()->BaseAttr->BaseData;
    _playerLevel->SetText(Format("Lv.<color=#0BFB02>{0}</color>", base.Level));
    _expGauge->SetFill(rules.LevelProgress(base.Level, base.Exp));
    // Returning here keeps the code below from asking for the level after the highest one.
    if (base.Level >= rules.GetPlayerLevelMax()) return _expText->SetText("MAX");
    const PlayerLevelMstData* row = rules.LevelMstList.Find(base.Level);
    // Exp counts from the first level on, so the start of the current level is subtracted from
    // both numbers. If this level starts at 1000 and the next at 1500, 1200 Exp are shown as
    // "200/500". Without a row the start is 0, which gives "1200/1500".
    const int64_t begin = row ? row->AccumulateExp : 0;
    // Exp below the start of the level is shown as 0, not as a negative number.
    _expText->SetText(Format("{0}/{1}", std::max(base.Exp - begin, int64_t{0}),
                             rules.GetLevelMst(base.Level + 1).AccumulateExp - begin));
}

void PopupPlayerProfile::updateExpBuffLeftTime() {
    const Player* player = PlayerManager::Player();
    // Without a player or a boost the time left is empty, which hides the panel below.
    const auto boost = player ? player->BaseAttr->BuffList.GetData(Msg::BoostItemType_Xp) : nullptr;
    const TimeSpan left = boost ? DateTimeUtil::GetLeftTimeSpan(boost->EndTime) : TimeSpan();
    // With less than a second left all four numbers would be 0, so the panel is hidden already.
    _expBuff->SetActive(left.TotalSeconds() >= 1);
    _expBuffTime->SetText(
        Localize("SimpleInformation_text_35", left.Days(), left.Hours(), left.Minutes(), left.Seconds()));
}

Routine PopupPlayerProfile::RequestGuild(int64_t guildId) {
    // Hidden until the answer is there. If the request fails, it stays hidden.
    _guildIcon->GetObject().SetActive(false);
    Msg::GetGuildDetailInfoReq message;
    message.set_guild_id(guildId);
    const auto answer = co_await AskServer<Msg::GetGuildDetailInfoAns>(message);
    if (!answer || !answer->has_guild_info()) co_return;
    _guildIcon->GetObject().SetActive(true);
    _guildIcon->SetData(GuildEmblem(answer->guild_info().icon_data()).Icon());
}

// --- Another picture -------------------------------------------------------------------------------------

void PopupPlayerProfile::TurnTo(const char* state, std::function<void()> onTurned) {
    _transAnimator->Play(state);
    // Drops what the previous turn still had to do. If the player taps Done while the editor is
    // still turning in, the waiting action would otherwise hide _infoPanel and _btnClose after
    // CloseEditor has shown them.
    turn_.Stop();
    turn_ = After(_transAnimator->Length(), std::move(onTurned));
}

void PopupPlayerProfile::OpenEditor() {
    // The panel stays active until the turn back has ended, so a tap during either animation is
    // ignored too.
    if (_editPanel->IsActiveSelf()) return;
    // The editor has to be active before the animation starts, or it couldn't be seen turning in.
    // The card is hidden after the animation for the same reason.
    for (engine::Object* part : {_editPanel.Get(), &_btnDone->GetObject(), &_btnMore->GetObject()})
        part->SetActive(true);
    // CloseEditor destroys the scroller, so each visit to the editor creates a new one. If that
    // fails, the pointer stays null, which is why its other users test it.
    if (!_avatarScroller) {
        _avatarScroller = GameObjectUtil::CreatePrefab<AvatarScroller>(
            "Common/PopupPlayerProfile/AvatarScroller", _editPanel.Get());
        if (_avatarScroller)
            _avatarScroller->Set(
                Guard([this](int32_t id, Msg::PlayerIconType type) { StartRoutine(ChangeIcon(id, type)); }));
    }
    TurnTo("ToEditScreen", [this] {
        _infoPanel->SetActive(false);
        _btnClose->GetObject().SetActive(false);
    });
}

void PopupPlayerProfile::CloseEditor() {
    // The reverse of OpenEditor: the card is shown before the animation, and the editor is hidden
    // after it.
    _infoPanel->SetActive(true);
    _btnClose->GetObject().SetActive(true);
    TurnTo("ToNormalScreen", [this] {
        for (engine::Object* part : {_editPanel.Get(), &_btnDone->GetObject(), &_btnMore->GetObject()})
            part->SetActive(false);
        if (_avatarScroller) _avatarScroller->GetObject().Destroy();
        // Close, OnSleep and ChangeIcon test this pointer, so it must not keep pointing to the
        // destroyed scroller.
        _avatarScroller = nullptr;
    });
}

Routine PopupPlayerProfile::ChangeIcon(int32_t id, Msg::PlayerIconType type) {
    // The request carries all three ids, so the two that don't change are sent with their present
    // values. With character 3, border 5 and pin 2, choosing border 7 sends 3, 7 and 2.
    const AvatarIconData icon = OwnIcon();
    Msg::UpdatePlayerIconReq message;
    message.set_chara(type == Msg::PlayerIconType_CharaAvatar ? id : icon.IconId);
    message.set_border(type == Msg::PlayerIconType_Border ? id : icon.BorderId);
    message.set_pin(type == Msg::PlayerIconType_Pin ? id : icon.PinId);
    // After a refusal, the picture and the cursor stay as they were.
    if (!co_await AskServer<Msg::UpdatePlayerIconAns>(message)) co_return;
    ShowAvatar();
    // The editor may have been closed during the request, and then there is no scroller.
    if (_avatarScroller) _avatarScroller->RefreshCursor();
}

}  // namespace game
