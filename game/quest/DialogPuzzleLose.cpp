#include "game/quest/DialogPuzzleLose.h"

#include "engine/motion/Animator.h"
#include "engine/objects/Object.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battle/BattleResults.h"
#include "game/quest/QuestReturn.h"
#include "game/sound/SceneMusic.h"

namespace game {

void DialogPuzzleLose::Init() {
    DialogBehaviour::Init();
    BindTap(*_homeButton, [this] { GoBack(); });
    BindTap(*_gachaButton, [this] {
        DialogBehaviour::Close();
        BattleResults::LeaveFor(TransitionManager::GACHA_SCENE);
        PlayTownMusic();
    });
    const engine::SpriteRef ground = ParameterManager::Instance()->EnterPuzzleParameter.BG();
    _bgImage->SetSprite(ground);
    _bgImage->GetObject().SetActive(ground != nullptr);
    if (auto* animator = GetObject().Get<engine::Animator>()) animator->Play("bs_puzzle_lose_enter");
}

void DialogPuzzleLose::GoBack() {
    DialogBehaviour::Close();
    QuestReturn::Leave();
    PlayTownMusic();
}

}  // namespace game
