#include "app/GameClasses.h"

#include "data/masterdata/MasterDataClasses.h"
#include "data/protocol/ProtocolClasses.h"
#include "framework/FrameworkClasses.h"
#include "game/arena/ArenaClasses.h"
#include "game/avatar/AvatarClasses.h"
#include "game/battle/BattleClasses.h"
#include "game/battlescreen/BattleScreenClasses.h"
#include "game/board/BoardClasses.h"
#include "game/boot/BootClasses.h"
#include "game/chara/CharaClasses.h"
#include "game/devtools/DevtoolsClasses.h"
#include "game/gacha/GachaClasses.h"
#include "game/home/HomeClasses.h"
#include "game/item/ItemClasses.h"
#include "game/options/OptionsClasses.h"
#include "game/quest/QuestClasses.h"
#include "game/reward/RewardClasses.h"
#include "game/shop/ShopClasses.h"
#include "game/social/SocialClasses.h"
#include "game/story/StoryClasses.h"
#include "game/town/TownClasses.h"
#include "game/tutorial/TutorialClasses.h"
#include "sdk/AccountServices.h"

namespace game {

// A layout can name a part's class only after the part's line here has run, so a new part with
// such classes needs a line, too.
void AddGameClasses() {
    AddFrameworkClasses();
    AddProtocolClasses();
    AddMasterDataClasses();
    AddSdkClasses();
    AddRewardClasses();
    AddAvatarClasses();
    AddTutorialClasses();
    AddBoardClasses();
    AddStoryClasses();
    AddBattleClasses();
    AddCharaClasses();
    AddBattleScreenClasses();
    AddTownClasses();
    AddQuestClasses();
    AddArenaClasses();
    AddGachaClasses();
    AddItemClasses();
    AddShopClasses();
    AddSocialClasses();
    AddOptionsClasses();
    AddHomeClasses();
    AddBootClasses();
    AddDevtoolsClasses();
}

// Not every part has a line here: the board and the story, for example, only add classes. This has
// to run before a Tour is made, since the tour replaces some hooks and a later call could set them
// again.
void InstallGame() {
    InstallAccountServices();
    InstallRewards();
    InstallBattle();
    InstallChara();
    InstallTown();
    InstallQuest();
    InstallArena();
    InstallGacha();
    InstallShop();
    InstallSocial();
    InstallHome();
}

}  // namespace game
