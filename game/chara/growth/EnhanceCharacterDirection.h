#pragma once

#include "engine/controls/Button.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Timeline.h"
#include "engine/objects/Fields.h"
#include "game/chara/growth/EnhanceDirectorPlayParameter.h"

namespace game {

// The first part of a presentation (EnhanceCharacterPlayController): the used characters or materials fly in
// as cards, one after another. The timeline's first track ends this part, each other track moves one card.
class EnhanceCharacterDirection : public engine::Component {
public:
    void Setup(const EnhanceDirectorPlayParameter& playParam);
    void Play() { _director->Play(); }
    engine::Timeline& Director() const { return *_director; }

    // Called by the timeline.
    void OnCardTaken();
    void OnLight();

    void Awake() override;

private:
    void SetupPlayAnimationCard(int card, int32_t itemId, EnhanceMode playMode);

    engine::Field<engine::Timeline> _director{this, "_director"};
    engine::Fields<engine::Object> _animationCardList{this, "_animationCardList"};
    engine::Field<engine::Button> _btnSkip{this, "_btnSkip"};
    engine::Field<engine::Particles> _taken{this, "_taken"};
    bool _isTapSkip = true;
};

}  // namespace game
