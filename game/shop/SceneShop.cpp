#include "game/shop/SceneShop.h"

#include <utility>

#include "data/masterdata/PlayerMstDataManager.h"
#include "engine/system/System.h"
#include "framework/dialog/DialogManager.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/SdkInfo.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/PopupManager.h"
#include "game/sound/PostSound.h"

namespace game {

void ShopTopView::Awake() {
    for (int i = 0; i < _tabs.Count(); ++i) {
        _badges[i]->SetActive(false);
        // The first tab is on from the start, without this call. Its page fills itself.
        _tabs[i]->onChange.Add(*this, [this, i](bool isOn) {
            if (!isOn) return;
            PostSe(UiSound::Play_ui_select_c);
            ChangePageCategory(static_cast<ShopPageCategory>(i));
        });
    }
    PostVoice("Play_SYS_0012");
}

void ShopTopView::ChangePageCategory(ShopPageCategory category) {
    _pageCategory = category;
    const auto shown = static_cast<int>(category);
    if (_tabs[shown]) ButtonExtension::SetIsOnWidthoutEvent(*_tabs[shown], true);
    for (int i = 0; i < _pages.Count(); ++i) _pages[i]->GetObject().SetActive(i == shown);
    if (_pages[shown]) _pages[shown]->Refresh();
}

void ShopTopView::OnGemBtnClicked() {
    if (_pageCategory != ShopPageCategory::Gem) ChangePageCategory(ShopPageCategory::Gem);
}

// --- The scene -------------------------------------------------------------------------------------------

void SceneShop::OnStart() {
    DialogManager::Instance()->PutBehind(*this);
    PopupManager::Instance()->SleepAll();
    CommonFunc::ApplySafeArea(_rootTr->place);
    BindTap(*_btnReturn, UiSound::Play_ui_select_d, [] { TransitionManager::Instance()->UnloadShopScene(); });
    BindTap(*_btnTicketServices, [] { engine::System::OpenBrowser(SdkInfo::Get().ServiceUrl()); });
    // The first page is there from the start.
    if (const ShopPageCategory page = TakeRequestedPage(); page != ShopPageCategory::Recommend)
        _topView->ChangePageCategory(page);
}

// Called when the shop is open already, and a button in it leads to another page, such as the one that sells
// gems.
void SceneShop::OnOpenedAgain() {
    DialogManager::Instance()->CloseFront();
    _topView->ChangePageCategory(TakeRequestedPage());
}

ShopPageCategory SceneShop::TakeRequestedPage() {
    return std::exchange(ParameterManager::Instance()->EnterShopSceneParameter, {}).StartDisplay;
}

void SceneShop::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    if (type == GameEventType::AndroidBackKey) TransitionManager::Instance()->UnloadShopScene();
}

// --- ShopDecoView ----------------------------------------------------------------------------------------

void ShopDecoView::Start() {
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return;
    const int32_t frame = GameRules().ShopFrameId;
    int32_t position = -1;  // -1 is the background, 0 the first corner
    for (engine::Image* image : {_imgBg.Get(), _imgTopRight.Get(), _imgTopLeft.Get(), _imgBottomLeft.Get(),
                                 _imgBottomRight.Get(), _imgCenter.Get()}) {
        const engine::SpriteRef sprite = assets->LoadDecoSprite(frame, position++);
        image->GetObject().SetActive(sprite != nullptr);
        if (!sprite) continue;
        image->SetSprite(sprite);
        image->GetObject().place.SetSize(sprite->size);
    }
}

// The ground reaches from one edge of the window to the other.
void ShopDecoView::LateUpdate() {
    engine::Object& ground = _imgBg->GetObject();
    if (ground.IsActive())
        ground.place.SetScale({ground.Parent()->place.Size().x / ground.place.Size().x, 1});
}

}  // namespace game
