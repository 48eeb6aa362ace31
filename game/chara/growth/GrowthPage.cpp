/*
 * Holds what the growth pages share: each frame it checks that the character is still owned and
 * goes back if not, and on closing it can return to the detail popup.
 */
#include "game/chara/growth/GrowthPage.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "game/chara/OwnedChara.h"
#include "game/chara/PopupCharaDetail.h"

namespace game {

engine::Routine GrowthPage::PreCloseProcess() {
    // The ownership check keeps the popup from opening for a character whose loss closed the page.
    if (_isSpecificJump && IsCharaThere())
        PopupCharaDetail::Open(CharaDataId, true, true, CharaDisplayMode::Simple);
    co_return;
}

void GrowthPage::Update() {
    // Only an open page goes back; in its other states it is left alone.
    if (PageState() == State::Open && !IsCharaThere()) PageBack();
}

bool GrowthPage::IsCharaThere() const { return static_cast<bool>(OwnedChara(CharaDataId)); }
int32_t GrowthPage::Rice() { return PlayerManager::Player()->BaseAttr->Resource.Rice; }

void GrowthPage::SetIsShown(bool isShown) {
    GetObject().SetActive(isShown);
    if (PageBgView* background = Background()) background->GetObject().SetActive(isShown);
}

}  // namespace game
