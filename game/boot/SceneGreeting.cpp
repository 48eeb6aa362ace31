/*
 * Fills the welcome, level and resource labels from the player's data. Refresh runs at the start
 * and again when the player's parameters or the language change; the latter matters because the
 * texts are built from localized formats. It rewrites all labels each time, so nothing has to
 * remember which value changed. Other events are ignored.
 */
#include "game/boot/SceneGreeting.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/Format.h"
#include "framework/CommonFunc.h"
#include "framework/StringExtension.h"

namespace game {

void SceneGreeting::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::PlayerParamsChanged || type == GameEventType::LocalizeLanguageChanged)
        Refresh();
}

void SceneGreeting::Refresh() {
    const BaseAttrComponent& player = *PlayerManager::Player()->BaseAttr;
    _welcome->SetText(
        engine::Format(StringExtension::Localize("Greeting_welcome"), player.PersonalData.Name_Str));
    _level->SetText(engine::Format(StringExtension::Localize("Greeting_level"), player.BaseData.Level));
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
