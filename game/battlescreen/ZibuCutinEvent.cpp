/*
 * Dresses the cut-in for one member and passes the clip's calls on to his figure. LoadChara must
 * come before the clip: it sets _isRarity, by which the later methods decide whether there is a
 * figure to play, colour and hide. OnComplete ends the cut-in and calls back.
 */
#include "game/battlescreen/ZibuCutinEvent.h"

#include <utility>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "engine/graphics/Camera.h"
#include "engine/motion/Animator.h"
#include "framework/shared/Constants.h"
#include "game/assets/AssetManager.h"
#include "game/battle/ZibuCombatUnit.h"

namespace game {

void ZibuCutinEvent::Awake() {
    if (auto* animator = Get<engine::Animator>())
        animator->finished.Add([this](const std::string&) { OnComplete(); });
}

void ZibuCutinEvent::LoadChara(const ZibuCombatUnit& unit, std::function<void()> onComplete) {
    // From 5 stars up, the same limit by which ZibuCutinSkeleton::Preload makes figures; rarity 4
    // still shows the picture.
    _isRarity = unit.Rarity > 4;
    _charSprite->GetObject().SetActive(!_isRarity);
    if (_isRarity) {
        _skeleton->Load(unit.Index);
    } else {
        ShowPicture(unit.MasterId);
    }
    _onComplete = std::move(onComplete);

    if (const auto* mst = CharaMstDataManager::Instance()->GetMstById(unit.MasterId)) {
        const auto attribute = static_cast<ZibuAttribute>(mst->Attribute);
        // Each image keeps its own alpha; the rest of the colour comes from the element.
        for (const auto& image : _colorImages)
            image->SetColor(Constants::ATTR_COLORS.at(attribute).WithAlpha(image->Alpha()));
        _nameBgImage->SetColor(Constants::GetInverseColor(attribute));
    }
    if (const ZibuMainSkill* skill = ZibuSkillManager::Instance()->GetSkill(unit.SkillId)) {
        _skillName->SetTextId(skill->Name);
        _skill5Name->SetTextId(skill->Name);
    }
}

void ZibuCutinEvent::ShowPicture(int32_t charaId) {
    const engine::SpriteRef picture = AssetManager::Instance()->LoadCharacterFullImage(charaId);
    if (picture) _charSprite->GetObject().place.SetPivot(picture->pivot);
    _charSprite->SetSprite(picture);
}

void ZibuCutinEvent::OnPlay() {
    if (!_isRarity) return;
    _skeleton->Play();
    _radialLine->Play(engine::Camera::Main()->GetObject().place.WorldPosition());
}

void ZibuCutinEvent::ColorWhite() {
    if (_isRarity) _skeleton->ColorWhite();
}
void ZibuCutinEvent::ColorAttribute() {
    if (_isRarity) _skeleton->ColorAttribute();
}
void ZibuCutinEvent::ColorAlpha() {
    if (_isRarity) _skeleton->ColorAlpha();
}
void ZibuCutinEvent::ColorNormal() {
    if (_isRarity) _skeleton->ColorNormal();
}

void ZibuCutinEvent::OnComplete() {
    // Hidden before the callback, which may load the next member: Unload works on the member
    // chosen last.
    if (_isRarity) _skeleton->Unload();
    // Exchanged for nothing first, so the Animator's finished signal after a clip's own OnComplete
    // call finds no callback left.
    if (const auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

}  // namespace game
