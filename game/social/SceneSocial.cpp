#include "game/social/SceneSocial.h"

#include "data/playerdata/SocialComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/SocialFunction.pb.h"
#include "engine/Scenes.h"
#include "framework/CoroutineBehaviour.h"
#include "framework/TransitionManager.h"
#include "game/avatar/SocialUtility.h"

namespace game {

using engine::Routine;

SceneSocial* SceneSocial::Current() { return engine::Scenes::Find<SceneSocial>(); }

SocialView& SceneSocial::View(TopMenu menu) const {
    return menu == TopMenu::Chat ? *_chatView : static_cast<SocialView&>(*_topView);
}

void SceneSocial::OnAwake() {
    for (const TopMenu menu : {TopMenu::Social, TopMenu::Chat}) View(menu).GetObject().SetActive(false);
}

void SceneSocial::OnStart() { StartRoutine(Enter()); }

Routine SceneSocial::Enter() {
    co_await FetchGuild();
    SocialSceneParameter& parameter = ParameterManager::Instance()->EnterSocialSceneParameter;
    _startTopMenu = parameter.StartDisplay;
    ChangeTopMenu(_startTopMenu);
    parameter.Reset();
}

Routine SceneSocial::FetchGuild() {
    const Player* player = PlayerManager::Player();
    if (!player || player->SocialAttr->GuildData.GuildId < 1) co_return;
    Msg::GetGuildDetailInfoReq message;
    message.set_guild_id(player->SocialAttr->GuildData.GuildId);
    const auto answer = co_await AskServer<Msg::GetGuildDetailInfoAns>(message);
    if (!answer) co_return;
    GuildInfo = answer->guild_info();
    GuildMemberList.assign(answer->member_info_list().begin(), answer->member_info_list().end());
}

void SceneSocial::ChangeTopMenu(TopMenu menu) {
    const auto category = ParameterManager::Instance()->EnterSocialSceneParameter.Category;
    _topMenu = menu;
    View(menu == TopMenu::Chat ? TopMenu::Social : TopMenu::Chat).SetIsVisible(false);
    CoroutineBehaviour::CallWaitForTime(
        0.2f, Guard([this, menu, category] {
            SocialView& view = View(menu);
            view.SetIsVisible(true);
            view.SetFooter(_startTopMenu == menu);
            if (!view.Setup(category) && std::exchange(_isNeedForceUpdate, false)) view.Refresh(true);
        }));
}

void SceneSocial::BackToTopMenu() {
    ChangeTopMenu(_topMenu == TopMenu::Chat ? TopMenu::Social : TopMenu::Chat);
}

void SceneSocial::OnEnd() {
    Player* player = PlayerManager::Player();
    if (!player) return;
    player->SocialAttr->UpdateLastFollowerIdList();
    player->SocialAttr->ResetTranslatedState();
    PlayerManager::Instance()->SavePlayerData(SaveDataType::All);
}

void SceneSocial::OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) {
    const auto fetchThen = [this](std::function<void()> action) {
        _isNeedForceUpdate = true;
        StartRoutine([this, action = std::move(action)]() -> Routine {
            co_await FetchGuild();
            action();
        });
    };
    SocialComponent& social = Social();
    switch (type) {
        case GameEventType::AndroidBackKey:
            TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f);
            return;
        case GameEventType::GuildBelongChanged:
            social.LastSawChatChannel = SocialComponent::GuildChatChannel;
            return fetchThen([this, isInGuild = social.GuildData.GuildId > 0] {
                using Category = SocialView::Category;
                if (_topMenu == TopMenu::Social)
                    _topView->ChangePage(isInGuild ? Category::Guild : Category::GuildSearch, false);
            });
        case GameEventType::GuildStateChanged:
            return fetchThen([this] { View(_topMenu).Refresh(true); });
        case GameEventType::SocialPlayerDataChanged:
            _isNeedForceUpdate = true;
            break;
        default:
            break;
    }
    View(_topMenu).OnGameEvent(type, param, object);
}

}  // namespace game
