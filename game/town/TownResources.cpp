/*
 * Shows the player's name, level and resources in the town's header, and connects that header to
 * the rest of the game. Awake lends HomeOverlay functions that find this layer and its icons and
 * refresh the figures; OnDestroy takes them back. Start binds the buttons, fills in the texts
 * once, and then refreshes them on events about the player's figures or the language.
 */
#include "game/town/TownResources.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Format.h"
#include "framework/ButtonExtension.h"
#include "framework/CommonFunc.h"
#include "framework/DialogManager.h"
#include "framework/HomeOverlay.h"
#include "framework/TransitionManager.h"

namespace game {

void TownResources::Awake() {
    HomeOverlay& overlay = HomeOverlay::Get();
    // The overlay can outlive this component, so the function holds a Ref and answers null once
    // the component is gone.
    overlay.Layer = [self = engine::Ref<TownResources>(this)]() -> engine::Object* {
        return self ? &self->GetObject() : nullptr;
    };
    overlay.Find = [self = engine::Ref<TownResources>(this)](HomeOverlay::Target target) -> engine::Object* {
        if (!self) return nullptr;
        using Target = HomeOverlay::Target;
        // The recruit icon is also the answer for any target not named here, so a new target needs
        // its own branch.
        return target == Target::Rice     ? self->_riceIcon.Get()
               : target == Target::Iron   ? self->_ironIcon.Get()
               : target == Target::Elixir ? self->_elixirIcon.Get()
                                          : self->_recruitIcon.Get();
    };
    overlay.RefreshHeader = Guard([this] { Refresh(); });
}

// Empties the whole overlay, so a successor's Awake has to run after this.
void TownResources::OnDestroy() { HomeOverlay::Get() = {}; }

void TownResources::Start() {
    ButtonExtension::OnClickExt(
        *_btnOption, [](engine::Button&) { DialogManager::Instance()->CreateDialog(DialogType::Option); },
        UiSound::Play_ui_select_a);
    const auto leadTo = [](engine::Button& button, const char* scene) {
        ButtonExtension::OnClickExt(
            button, [scene](engine::Button&) { TransitionManager::Instance()->ChangeScene(scene); },
            UiSound::Play_ui_select_a);
    };
    leadTo(*_btnChara, TransitionManager::CHARA_SCENE);
    leadTo(*_btnQuest, TransitionManager::QUEST_SCENE);
    leadTo(*_btnDungeon, TransitionManager::EVENT_DUNGEON_SCENE);
    Refresh();
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::PlayerParamsChanged || type == GameEventType::LocalizeLanguageChanged) Refresh();
    });
}

void TownResources::Refresh() {
    const Player* session = PlayerManager::Player();
    // Without a player the texts keep what they show.
    if (!session) return;
    const BaseAttrComponent& player = *session->BaseAttr;
    _name->SetText(player.PersonalData.Name_Str);
    _level->SetText(std::to_string(player.BaseData.Level));
    const auto show = [](engine::Text& text, int32_t amount) {
        text.SetText(CommonFunc::GetResourceNumFormat(amount));
    };
    show(*_gems, player.Gem());
    show(*_rice, player.Resource.Rice);
    show(*_iron, player.Resource.Iron);
    show(*_recruits, player.Resource.Recruit);
    show(*_elixir, player.Resource.Elixir);
}

}  // namespace game
