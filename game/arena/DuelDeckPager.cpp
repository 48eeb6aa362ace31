/*
 * Translates between pages, which count from 0, and decks, which count from 1. ShowDeck hands its
 * callbacks to the page controller and then moves to the wanted deck. Through them the controller
 * has the cards of a page filled, and has the deck id, power, name and page marks brought up to
 * date.
 */
#include "game/arena/DuelDeckPager.h"

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/assets/Layout.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/render/Sprite.h"
#include "framework/shared/StringExtension.h"
#include "game/arena/PvpCharaCard.h"
#include "game/chara/CharaUtility.h"

namespace game {

void DuelDeckPager::ShowDeck(int32_t deckId) {
    const int32_t count = PlayerManager::Player()->BaseAttr->MaxDeckNum();
    // With five decks, both 0 and 6 lead to deck 1.
    if (deckId < 1 || deckId > count) deckId = 1;
    _deckPage->OnPreparePage = [this](int page, engine::Object& container) {
        OnPrepareDeckPage(page, container);
    };
    _deckPage->OnPageChanged = [this](int page) { OnDeckPageChanged(page); };
    _deckPage->ClickAction = [this](const engine::PointerEvent&) {
        if (OnTap) OnTap();
    };
    // Comes after the callbacks are set, so that pages prepared during this call already reach
    // them.
    _deckPage->InitPages(count, true);
    // One step for each page: deck 3 takes two moves, from page 0 to page 2.
    for (int32_t page = 1; page < deckId; ++page) _deckPage->MoveToNext();
    if (count == 1) OnDeckPageChanged(0);  // _deckPage doesn't call it for a single page
}

void DuelDeckPager::OnPrepareDeckPage(int page, const engine::Object& container) {
    CharaComponent& charas = *PlayerManager::Player()->CharaAttr;
    const auto deck = charas.GetDeckById(page + 1);
    std::vector<PvpCharaCard*> cards = container.GetAllBelow<PvpCharaCard>();
    for (int slot = 0; slot < static_cast<int>(cards.size()); ++slot) {
        // The deck's slots count from 1, the cards from 0. A missing deck gives null, and the card
        // is still set up with it, so that it doesn't keep an earlier character.
        const auto chara = deck ? charas.GetCharaDataById(deck->CharaId(slot + 1)) : nullptr;
        cards[static_cast<size_t>(slot)]->SetupCharaSelfDeck(chara.get(), slot);
    }
}

void DuelDeckPager::OnDeckPageChanged(int page) {
    _currDeckId = page + 1;
    UpdateDeckTips(_deckPage->ActualPage(), _currDeckId);
    _currPower = CharaUtility::CalcDeckSumPower(_currDeckId);
    _selfPower->SetText(std::to_string(_currPower));
    _selfTeamName->SetText(Localize("PvP_text_25", _currDeckId));
}

void DuelDeckPager::UpdateDeckTips(int count, int32_t deckId) {
    // Marks are kept between calls and only the lacking ones are cloned: with three present and a
    // count of five, two are added.
    while (static_cast<int>(_selfTeamTips.size()) < count) {
        engine::Object* tip = engine::Layout::Clone(*_selfTipPrefab, _selfTipRect.Get());
        tip->SetActive(true);
        _selfTeamTips.emplace_back(tip->Get<engine::Image>());
    }
    // Deck 2 lights the mark at i = 1, and the others get the unlit sprite.
    for (int i = 0; i < count; ++i)
        _selfTeamTips[static_cast<size_t>(i)]->SetSprite(
            engine::LoadSprite(deckId == i + 1 ? _tipOn.Get() : _tipOff.Get()));
    engine::RebuildNow(*_selfTipRect);
}

}  // namespace game
