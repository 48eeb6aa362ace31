/*
 * Runs a scene made of two views, of which one is shown at a time, and holds the guild data they
 * share. Enter starts the guild request and waits for it before it shows the first view. Later
 * events reach UpdateGuild or FetchGuild, which replace the data and call RefreshView. That
 * redraws the view on screen and leaves a flag, which ChangeTopMenu uses to reload the other view
 * when it is shown.
 */
#include "game/social/SceneSocial.h"

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/assets/Scenes.h"
#include "framework/scene/TransitionManager.h"
#include "game/avatar/SocialUtility.h"

namespace game {

using engine::Routine;

SceneSocial* SceneSocial::Current() { return engine::Scenes::Find<SceneSocial>(); }

SocialView& SceneSocial::View(TopMenu menu) const {
    return menu == TopMenu::Chat ? *_chatView : static_cast<SocialView&>(*_topView);
}

void SceneSocial::OnAwake() {
    // Both views start hidden, so a RefreshView during Enter only sets the flag and draws nothing.
    for (const TopMenu menu : {TopMenu::Social, TopMenu::Chat}) View(menu).GetObject().SetActive(false);
}

void SceneSocial::OnStart() { StartRoutine(Enter()); }

Routine SceneSocial::Enter() {
    // Has to come before the wait, because it is what assigns _fetch when the player has a guild.
    UpdateGuild();
    co_await _fetch;
    _isNeedForceUpdate = false;  // both views load their data when they are first shown
    SocialSceneParameter& parameter = ParameterManager::Instance()->EnterSocialSceneParameter;
    _startTopMenu = parameter.StartDisplay;
    ChangeTopMenu(_startTopMenu);
    // Must follow ChangeTopMenu, which reads the category from the same parameter. Later switches
    // then find the reset value.
    parameter.Reset();
}

void SceneSocial::UpdateGuild(bool isByPlayer) {
    const Player* player = PlayerManager::Player();
    const int64_t guildId = player ? player->SocialAttr->GuildData.GuildId : 0;
    const bool isOther = guildId != _guildId;
    const auto page = guildId > 0 ? SocialView::Category::Guild : SocialView::Category::GuildSearch;
    // A guild change made elsewhere turns the page only if its tab is gone. A player removed from
    // his guild while on the Guild page lands on GuildSearch, but on the Follow page he stays
    // where he is.
    const bool turns = _topView->PageCategory != page &&
                       (isByPlayer || (isOther && !SocialTopView::HasTab(_topView->PageCategory)));
    if (!isOther && !turns) return;
    if (turns) _topView->PageCategory = page;
    if (isOther) {
        _guildId = guildId;
        // The old guild is cleared before RefreshView, so the views do not draw its data while the
        // new request runs. FetchGuildProcess refreshes them again when it ends.
        GuildInfo.reset();
        GuildMemberList.clear();
    }
    RefreshView();
    if (isOther) FetchGuild();
}

void SceneSocial::RetryMissingGuild() {
    if (_isGuildMissing) FetchGuild();
}

void SceneSocial::FetchGuild() {
    // The old request is stopped first, so that its late answer cannot overwrite the data of the
    // new guild.
    _fetch.Stop();
    _isGuildMissing = false;
    if (_guildId > 0) _fetch = StartRoutine(FetchGuildProcess());
}

Routine SceneSocial::FetchGuildProcess() {
    Msg::GetGuildDetailInfoReq message;
    message.set_guild_id(_guildId);
    if (const auto answer = co_await AskServer<Msg::GetGuildDetailInfoAns>(message)) {
        GuildInfo = answer->guild_info();
        GuildMemberList.assign(answer->member_info_list().begin(), answer->member_info_list().end());
    }
    // A failed request counts as missing only if there is no earlier answer. Data already held for
    // the same guild stay in use.
    _isGuildMissing = !GuildInfo;
    RefreshView();
}

// A hidden view is refreshed when it is shown.
void SceneSocial::RefreshView() {
    // Set even when the shown view is refreshed just below, because the other view is out of date
    // as well.
    _isNeedForceUpdate = true;
    if (View(_topMenu).GetObject().IsActiveSelf()) View(_topMenu).Refresh(true);
}

void SceneSocial::ChangeTopMenu(TopMenu menu) {
    // Copied now, since Enter resets the parameter before the delayed callback runs.
    const auto category = ParameterManager::Instance()->EnterSocialSceneParameter.Category;
    _topMenu = menu;
    View(menu == TopMenu::Chat ? TopMenu::Social : TopMenu::Chat).SetIsVisible(false);
    After(0.2f, [this, menu, category] {
        SocialView& view = View(menu);
        view.SetIsVisible(true);
        view.SetFooter(_startTopMenu == menu);
        // If Setup returns true, the exchange is not evaluated and the flag stays set for the next
        // switch. Otherwise the flag is cleared and the view reloads once.
        if (!view.Setup(category) && std::exchange(_isNeedForceUpdate, false)) view.Refresh(true);
    });
}

void SceneSocial::BackToTopMenu() {
    ChangeTopMenu(_topMenu == TopMenu::Chat ? TopMenu::Social : TopMenu::Chat);
}

void SceneSocial::OnEnd() {
    Player* player = PlayerManager::Player();
    if (!player) return;
    // The social state is brought up to date before the save below, so that the save follows these
    // changes.
    player->SocialAttr->UpdateLastFollowerIdList();
    player->SocialAttr->ResetTranslatedState();
    PlayerManager::Instance()->SavePlayerData(SaveDataType::All);
}

void SceneSocial::OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    switch (type) {
        case GameEventType::AndroidBackKey:
            TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f);
            return;
        case GameEventType::GuildBelongChanged:
            Social().LastSawChatChannel = SocialComponent::GuildChatChannel;
            // Returns without passing the event on; the view learns of the change through
            // RefreshView.
            return UpdateGuild(/*isByPlayer=*/true);
        case GameEventType::GuildStateChanged:
            return FetchGuild();
        case GameEventType::SocialPlayerDataChanged:
            // Set here because UpdateGuild returns early when the guild is the same. The shown
            // view gets the event itself below, and the hidden one reloads when it is next shown.
            _isNeedForceUpdate = true;
            UpdateGuild();
            break;
        default:
            break;
    }
    View(_topMenu).OnGameEvent(type, param, object);
}

}  // namespace game
