/*
 * Shows one made hero or piece of equipment as a card. Set fills it from an entry and remembers
 * the id, which the help button, where the card has one, uses to open the hero's details.
 */
#include "game/town/dialogs/ResultView.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "engine/base/Format.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PopupCharaDetail.h"

namespace game {

ResultView* ResultView::Create(std::string_view path, engine::Object* parent) {
    return GameObjectUtil::CreateTemplate<ResultView>(path, parent);
}

void ResultView::Awake() {
    // The tap reads `id_` when it happens, so one binding serves each entry that the card shows
    // later.
    if (_helpButton)
        BindTap(*_helpButton,
                [this] { PopupCharaDetail::Open(id_, false, false, CharaDisplayMode::Simple); });
}

// A card is used again for other entries, so all that one may hide is shown first.
void ResultView::Set(const ResultData& entry) {
    GetObject().SetActive(true);
    id_ = entry.Id;
    _icon->SetSprite(entry.Image);
    const bool isKnown = !entry.NameId.empty();
    _name->GetObject().SetActive(isKnown);
    _attribute->GetObject().SetActive(isKnown);
    _rarity->GetObject().SetActive(isKnown);
    if (_quantity) {
        // A quantity of 3 reads "x 3"; 0 hides the text.
        _quantity->GetObject().SetActive(isKnown && entry.Quantity > 0);
        _quantity->SetText(engine::Format("x {0}", entry.Quantity));
    }
    if (!isKnown) return;
    _name->SetTextId(entry.NameId);
    _attribute->SetSprite(CharaUtility::GetAttributeIcon(entry.Attribute, true));
    _rarity->SetRarity(entry.Rarity);
    const auto* chara = CharaMstDataManager::Instance()->GetMstById(entry.MstId);
    // Without panels or master data for the hero, the card is complete here, and a panel keeps the
    // sprite it had.
    if (!_panelBack || !chara) return;
    const auto [back, front] = CharaUtility::GetCharaIconSprites(chara->Attribute);
    _panelBack->SetSprite(back);
    if (_panelFront) _panelFront->SetSprite(front);
}

}  // namespace game
