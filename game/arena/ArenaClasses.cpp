/*
 * Ties the arena and the titan to the rest of the game in two ways. One function registers their
 * components by name, and the other stores a callback in BattleResults. Through that callback the
 * end of a fight opens the result dialog, without the calling code having to know the dialog's
 * class.
 */
#include "game/arena/ArenaClasses.h"

#include "engine/objects/Classes.h"
#include "framework/dialog/DialogManager.h"
#include "game/arena/ArenaDialogs.h"
#include "game/arena/ArenaScene.h"
#include "game/arena/DialogPvpRank.h"
#include "game/arena/DialogPvpResult.h"
#include "game/arena/DialogTitan.h"
#include "game/arena/DialogTitanMoreLog.h"
#include "game/arena/PvpScene.h"
#include "game/arena/TitanScene.h"
#include "game/battle/BattleResults.h"

using engine::Classes;

namespace game {

void AddArenaClasses() {
    // The string is a key of its own, apart from the C++ name: a renamed class must keep its
    // string, or layouts that use it no longer match.
    Classes::Add<ArenaScene>("ArenaScene");
    Classes::Add<PvpScene>("PvpScene");
    Classes::Add<PvpCharaCard>("PvpCharaCard");
    Classes::Add<PeerView>("PeerView");
    Classes::Add<DuelDeckPager>("DuelDeckPager");
    Classes::Add<WinStreakView>("WinStreakView");
    Classes::Add<DialogPvpResult>("DialogPvpResult");
    Classes::Add<DialogPvpReroll>("DialogPvpReroll");
    Classes::Add<DialogPvpGetElixir>("DialogPvpGetElixir");
    Classes::Add<DialogPvpRank>("DialogPvpRank");
    Classes::Add<DialogPvpRankNode, engine::ListCell>("DialogPvpRankNode");
    Classes::Add<DialogPvpRankReward>("DialogPvpRankReward");

    Classes::Add<TitanScene, SceneController>("TitanScene");
    Classes::Add<DialogTitan>("DialogTitan");
    Classes::Add<DialogTitanMoreLog>("DialogTitanMoreLog");
    Classes::Add<TitanMoreLog>("TitanMoreLog");
}

void InstallArena() {
    BattleResults::Get().ShowPvpResult = [](const PvpClearData& result) {
        // The inner function borrows result by reference, so it may be used only while this call
        // lasts.
        DialogManager::Instance()->OpenDialog<DialogPvpResult>(DialogType::PvpResult,
                                                               [&](auto& dialog) { dialog.Set(result); });
    };
}

}  // namespace game
