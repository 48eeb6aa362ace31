/*
 * Joins a list of other players, one of whom may be chosen, to the page that starts a battle. The
 * page owns the ids in the order shown and is itself the list's source; a row holds one id and
 * looks up the rest. The chosen id is static, so it doesn't depend on a row that may be recycled,
 * and code without a row at hand can read it.
 */
#pragma once

#include <vector>

#include "engine/controls/RecyclingList.h"
#include "engine/controls/Toggle.h"
#include "framework/scene/PageUIView.h"
#include "framework/widget/CustomToggleGroup.h"
#include "framework/widget/SortMenu.h"
#include "game/assets/AsyncImage.h"
#include "game/avatar/SocialUtility.h"
#include "game/reward/Rarity.h"

namespace game {

struct DungeonQuestMst;
struct NormalQuestMst;

// A row of the list of guests: another player, and the character that he lends.
class GuestListView : public engine::ListCell {
public:
    static inline int64_t SelectedVobId = -1;  // the guest whom the player has chosen; -1: none
    // 0 while the row has no player; ids from 1 on count as players.
    int64_t VobId = 0;

    void SetPlayerId(int64_t vobId);
    void RefreshCellView() override { Refresh(); }
    // Lets the page put the row into its group, and the tutorial choose it.
    engine::Toggle* Toggle() const { return _toggleCheck.Get(); }

    void Awake() override;

private:
    void Refresh();

    engine::Field<engine::Image> _iconBg{this, "_iconBg"}, _iconAttribute{this, "_iconAttribute"};
    AsyncImage _icon{this, "_icon"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Field<engine::Text> _name{this, "_name"}, _playTime{this, "_playTime"}, _level{this, "_level"};
    engine::Field<engine::Text> _skillText{this, "_skillText"};
    engine::Field<LocalizeText> _skillDesc{this, "_skillDesc"};
    engine::Field<engine::Toggle> _toggleCheck{this, "Toggle"};
};

// The last page before a battle: who fights along? From here it starts.
class PageSelectGuest : public PageUIView, public engine::Rows<GuestListView> {
public:
    // May return null. `dungeon` is null for a normal quest; otherwise the page keeps the pointer,
    // so the record has to outlive it.
    static PageSelectGuest* Open(int32_t areaId, int32_t questId, int32_t deckId,
                                 const DungeonQuestMst* dungeon);

    // --- The tutorial calls these by name ---
    void TutorialSelectGuest();
    void TutorialFight();

    void OnAwake() override;
    void OnStart() override;
    void OnClose() override;
    engine::Routine PostLoadingProcess() override;

    // The length follows the id list, so a change to that list has to be followed by a refresh, as
    // in BuildList.
    int GetNumberOfCells(engine::RecyclingList&) override {
        return static_cast<int>(_guestPlayerIdList.size());
    }

private:
    const NormalQuestMst* Quest() const;  // a dungeon's, too
    void BuildList();
    void OnFight();
    engine::Routine StartBattleProcess();

    engine::Field<engine::ToggleGroup> _toggleGroup{this, "_toggleGroup"};
    engine::Field<engine::Text> _staminaEnterBtn{this, "_staminaEnterBtn"}, _noGuests{this, "_noGuests"};
    engine::Field<engine::RecyclingList> _guestListScroller{this, "_guestListScroller"};
    engine::Field<GuestListView> _baseCellView{this, "_baseCellView"};
    engine::Field<SortMenu> _sortMenu{this, "_sortMenu"};
    engine::Field<engine::Button> _btnFight{this, "_btnFight"};

    int32_t _areaId = 0, _questId = 0, _deckId = 1;
    const DungeonQuestMst* dungeon = nullptr;
    // First in the order of the server's answer, then filtered and sorted by BuildList. Row 0
    // shows entry 0.
    std::vector<int64_t> _guestPlayerIdList;
    PlayerSortType _sortType = PlayerSortType::PlayTime;
    // _isReady turns true with the first BuildList and stays so.
    bool _isSortDesc = true, _isReady = false;
};

}  // namespace game
