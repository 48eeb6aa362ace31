/*
 * Registers the battle's component classes by name and supplies BossStories with its story
 * functions. AddBattleClasses has to run before a layout that names one of these classes is
 * loaded.
 */
#include "game/battle/BattleClasses.h"

#include "engine/objects/Classes.h"
#include "game/battle/BossStories.h"
#include "game/battle/HeadlessBattleScreen.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/battle/ZibuItemController.h"
#include "game/battle/ZibuPanelController.h"
#include "game/battle/ZibuSkillController.h"
#include "game/story/StoryManager.h"

using engine::Classes;

namespace game {

void AddBattleClasses() {
    Classes::Add<HeadlessBattleScreen>("HeadlessBattleScreen");
    Classes::Add<ZibuCombatManager>("ZibuCombatManager");
    Classes::Add<ZibuItemController>("ZibuItemController");
    Classes::Add<ZibuPanelController>("ZibuPanelController");
    Classes::Add<ZibuSkillController>("ZibuSkillController");
}

void InstallBattle() {
    BossStories& stories = BossStories::Get();
    stories.CanPlayStory = StoryManager::CanPlayStory;
    stories.EnterBossStory = [](int32_t storyId, bool isAuto, std::function<void()> done) {
        auto* manager = StoryManager::Instance();
        // Without a story manager, done is called at once, so whoever waits for it goes on. The
        // cast makes both branches void, as the operator needs.
        manager ? (void)manager->EnterBossStory(storyId, isAuto, std::move(done)) : done();
    };
}

}  // namespace game
