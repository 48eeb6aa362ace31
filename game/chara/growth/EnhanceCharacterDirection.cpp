/*
 * Prepares and runs the card animation on a timeline. Setup gives each used item a random card,
 * staggers the start times of the cards' tracks and moves track 0 behind the last of them. It has
 * to run before Play, since it also mutes the tracks that have no item. A tap on the skip button
 * stops the timeline early if the parameter allows it.
 */
#include "game/chara/growth/EnhanceCharacterDirection.h"

#include <numeric>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/graphics/Image.h"
#include "framework/util/Collections.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaIconView.h"
#include "game/sound/PostSound.h"

namespace game {

void EnhanceCharacterDirection::Awake() {
    BindDelayedTap(*_btnSkip, UiSound::Play_ui_cancel, [this] {
        if (_isTapSkip && _director->IsPlaying()) _director->Stop();
    });
}

void EnhanceCharacterDirection::Setup(const EnhanceDirectorPlayParameter& playParam) {
    constexpr float First = 0.5f;  // seconds
    const float step = playParam._mode == EnhanceMode::Ascension ? 0.35f : 0.2f;
    _isTapSkip = playParam._isTapSkip;
    for (const auto& card : _animationCardList) card->SetActive(false);

    // The cards come from different sides each time.
    std::vector<int> freeCards(static_cast<size_t>(playParam.CardCount()));
    // Card numbers from 0 are shuffled, and the items then take them in order. Items beyond the
    // number of cards get none.
    std::iota(freeCards.begin(), freeCards.end(), 0);
    ListExtension::Shuffle(freeCards);
    float time = First;
    for (size_t i = 0; i < std::min(playParam._itemIdList.size(), freeCards.size()); ++i) {
        // Track 0 is the end track, so card n is moved by track n + 1.
        _director->SetStart(freeCards[i] + 1, time);
        SetupPlayAnimationCard(freeCards[i], playParam._itemIdList[i], playParam._mode);
        time += step;
        // Marks the card as used; the numbers left in the list are the ones to mute.
        freeCards[i] = -1;
    }
    for (const int card : freeCards)
        if (card >= 0) _director->SetMuted(card + 1, true);  // an unused track would delay the end
    // With three materials in an ascension the cards start at 0.5, 0.85 and 1.2 seconds, and the
    // end track at 1.55.
    _director->SetStart(0, time);
    if (playParam._isEndDestroy) _director->stopped.Add(*this, [this] { GetObject().Destroy(); });
}

void EnhanceCharacterDirection::SetupPlayAnimationCard(int card, int32_t itemId, EnhanceMode playMode) {
    engine::Object* object = _animationCardList[card];
    if (!object) return;
    object->SetActive(true);
    // The id's meaning depends on the mode: a character's master id for a level-up, a material's
    // id otherwise.
    if (playMode == EnhanceMode::LevelUp) {
        if (auto* icon = object->GetBelow<CharaIconView2>()) icon->SetCharaMstId(itemId);
    } else if (auto* icon = object->Find("Icon")) {
        if (AssetManager* assets = AssetManager::Instance())
            icon->Get<engine::Image>()->SetSprite(assets->LoadItemIcon(itemId, Msg::Material));
    }
}

void EnhanceCharacterDirection::OnCardTaken() {
    _taken->Play();
    PostSe("Play_growth_card");
}

void EnhanceCharacterDirection::OnLight() { PostSe("Play_growth_light"); }

}  // namespace game
