#pragma once

#include <functional>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/widget/EffectSetting.h"
#include "framework/widget/LocalizeText.h"
#include "game/battlescreen/ZibuCutinSkeleton.h"

namespace game {

struct ZibuCombatUnit;

// The cut-in that shows a member before his skill. The clips of the Animator on the same object call the
// methods below by name. A clip that doesn't call OnComplete ends the cut-in with its last frame.
class ZibuCutinEvent : public engine::Component {
public:
    // Fills in the member's picture, colours and skill. `onComplete` is called once, at the end of the next
    // clip.
    void LoadChara(const ZibuCombatUnit& unit, std::function<void()> onComplete);

    // --- Called by the clips. Only the highest rarity has figures to colour. ---
    void OnPlay();
    void ColorWhite();
    void ColorAttribute();
    void ColorAlpha();
    void ColorNormal();
    void OnComplete();

    void Awake() override;

private:
    void ShowPicture(int32_t charaId);

    engine::Field<ZibuCutinSkeleton> _skeleton{this, "_skillCutinSkeleton", engine::Optional};
    engine::Field<engine::Image> _charSprite{this, "_charSprite"}, _nameBgImage{this, "_nameBgImage"};
    engine::Fields<engine::Image> _colorImages{this, "_colorImages"};  // in the element's colour
    engine::Field<LocalizeText> _skillName{this, "_skillName"}, _skill5Name{this, "_skill5Name"};
    engine::Field<EffectSetting> _radialLine{this, "_radialLine"};
    std::function<void()> _onComplete;
    bool _isRarity = false;  // the highest rarity, shown as a figure
};

}  // namespace game
