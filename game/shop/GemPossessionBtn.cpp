/*
 * Keeps a gem counter in step with the player's balance. Awake records the button's original
 * width, and Refresh builds on it at the start and after each PlayerParamsChanged event.
 */
#include "game/shop/GemPossessionBtn.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/shop/SceneShop.h"

namespace game {
namespace {

constexpr float defaultTextWidth = 100;  // a wider text makes the button wider

}  // namespace

void GemPossessionBtn::Awake() {
    defaultWidth = GetObject().place.Size().x;
    GameEvent::OnEvent(*this, [this](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::PlayerParamsChanged) Refresh();
    });
}

void GemPossessionBtn::Start() {
    // A handler that was set before Start is kept. Otherwise the tap goes to the enclosing shop
    // view, if there is one.
    if (!btnGemAddEvent)
        if (auto* shop = GetObject().GetAbove<ShopTopView>())
            btnGemAddEvent = shop->Guard([shop] { shop->OnGemBtnClicked(); });
    BindDelayedTap(*_btnGemAdd, [this] {
        if (btnGemAddEvent) btnGemAddEvent();
    });
    Refresh();
}

void GemPossessionBtn::Refresh() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    _gemNum->SetText(std::to_string(player->BaseAttr->Gem()));
    // Adds to the recorded width, not the current one, so repeated calls don't pile up: a text 130
    // wide adds 30, one 80 wide adds nothing.
    GetObject().place.SetWidth(defaultWidth + std::max(_gemNum->PreferredWidth() - defaultTextWidth, 0.f));
}

}  // namespace game
