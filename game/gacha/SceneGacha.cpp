/*
 * Runs the scene with the gacha offers: it plays a voice line at the start, passes changes of the
 * player's parameters on to the counters, and goes home on the Android back key. GachaTopView
 * binds its buttons once in Awake and then shows the list; RefreshHud rewrites only the numbers,
 * so it can follow each change without touching the list. GachaIntroList works apart from them and
 * builds its banners from the ids of redraw events.
 */
#include "game/gacha/SceneGacha.h"

#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/objects/Need.h"
#include "framework/dialog/CommonDialogs.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/gacha/GachaBannerView.h"
#include "game/sound/PostSound.h"

namespace game {

namespace {

// The same id finds a token's icon, its owned number and its description.
constexpr int32_t GoldHeroToken = 7, SilverToken = 8, GoldEquipToken = 9;  // general items

void GoHome() { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); }

}  // namespace

// --- The scene -------------------------------------------------------------------------------------------

void SceneGacha::OnStart() {
    // Each voice line gets half of the range: 0.3 plays the first, 0.7 the second.
    PostVoice(engine::Random::Range(0.f, 1.f) < 0.5f ? "Play_SYS_0001" : "Play_SYS_0002");
}

void SceneGacha::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::PlayerParamsChanged) _gachaTop->RefreshHud();
    if (type == GameEventType::AndroidBackKey) GoHome();
}

// --- GachaTopView ----------------------------------------------------------------------------------------

void GachaTopView::Awake() {
    CommonFunc::ApplySafeArea(GetObject().place);
    BindDelayedTap(*_btnHome, [] { GoHome(); });
    BindDelayedTap(*_btnAddGem, [] { OpenShop(ShopSceneParamer::Display::Gem); });
    // The first element names std::pair so that the type of the list can be deduced; the others
    // follow it.
    for (const auto& [button, token] : {std::pair{_btnGoldHeroToken.Get(), GoldHeroToken},
                                        {_btnSilverToken.Get(), SilverToken},
                                        {_btnGoldEquipToken.Get(), GoldEquipToken}}) {
        // Without an asset manager the icon keeps its present sprite, and the button is bound all
        // the same.
        if (AssetManager* assets = AssetManager::Instance())
            Need<engine::Image>(button->GetObject(), "Icon").SetSprite(assets->LoadGeneralItemIcon(token));
        // The captures copy the pointer and the id, because the loop's pairs are gone by the time
        // of a tap.
        BindDelayedTap(*button, [button = button, token = token] { ShowTokenInfo(*button, token); });
    }
    Refresh();
}

// Returns the list to CharaGachaList, whichever type it showed before.
void GachaTopView::Refresh() {
    RefreshHud();
    _gachaListView->GetObject().SetActive(true);
    _gachaListView->SetListType(GachaListView::ListType::CharaGachaList);
}

// Expects a player to exist.
void GachaTopView::RefreshHud() {
    const Player& player = *PlayerManager::Player();
    const auto count = [&](int32_t token) {
        return std::to_string(player.ItemAttr->GetItemNum(Msg::GeneralItem, token));
    };
    _gemNum->SetText(std::to_string(player.BaseAttr->Gem()));
    _GoldHeroTokenNum->SetText(count(GoldHeroToken));
    _SilverTokenNum->SetText(count(SilverToken));
    _GoldEquipTokenNum->SetText(count(GoldEquipToken));
}

// An id without master data opens no popup. The text appears at the button's own "DescPos" child.
void GachaTopView::ShowTokenInfo(const engine::Button& button, int32_t tokenId) {
    const GeneralItemMstData* token = ItemMstDataManager::Instance()->GetGeneralItemMst(tokenId);
    if (token) DialogHeaderPopup::TellAt(Need(button.GetObject(), "DescPos"), Localize(token->DescId), true);
}

// --- GachaIntroList --------------------------------------------------------------------------------------

void GachaIntroList::RefreshGachaList() {
    engine::Object* content = _scroller->Content();
    // The old banners go first, so that a repeated call doesn't add a second set.
    GameObjectUtil::DeleteChildren(content);
    // Counts created banners, not ids: if the second of three ids yields none, the names are still
    // GachaBanner0 and GachaBanner1.
    int index = 0;
    for (const int32_t id : GachaMstDataManager::Instance()->GetValidEventGachaRedrawId())
        if (auto* banner = GachaBannerView::CreateIntro(id, content))
            banner->GetObject().SetName(engine::Format("GachaBanner{0}", index++));
}

}  // namespace game
