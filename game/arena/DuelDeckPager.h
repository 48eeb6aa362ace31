#pragma once

#include <functional>

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/ScrollPageController.h"

namespace game {

// The player's half of the arena's screen: his decks, one on each page. The deck on the visible page attacks.
class DuelDeckPager : public engine::Component {
public:
    std::function<void()> OnTap;

    // Fills all pages anew, and shows the page of that deck, or the first page if there is no such deck.
    void ShowDeck(int32_t deckId);
    int32_t CurrDeckId() const { return _currDeckId; }
    int32_t CurrPower() const { return _currPower; }  // of the deck in view

private:
    void OnPrepareDeckPage(int page, const engine::Object& container);
    void OnDeckPageChanged(int page);
    void UpdateDeckTips(int count, int32_t deckId);

    engine::Field<ScrollPageController> _deckPage{this, "_deckPage"};
    engine::Field<engine::Object> _selfTipRect{this, "_selfTipRect"}, _selfTipPrefab{this, "_selfTipPrefab"};
    engine::Field<engine::Text> _selfPower{this, "_selfPower"}, _selfTeamName{this, "_selfTeamName"};
    engine::Setting<std::string> _tipOn{this, "_tipOn"}, _tipOff{this, "_tipOff"};
    std::vector<engine::Ref<engine::Image>> _selfTeamTips;
    int32_t _currDeckId = 1, _currPower = 0;
};

}  // namespace game
