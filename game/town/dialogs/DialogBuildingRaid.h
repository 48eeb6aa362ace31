/*
 * Declares the arena dialog, which is also the data source of its own log list. As
 * Rows<RaidResult> it takes the number of cells from _pvpLogIdList, so that vector has to be
 * filled before the list is refreshed. Set fills the rest from the player's data, and the routines
 * add what the server answers.
 */
#pragma once

#include <vector>

#include "data/playerdata/BuildingComponent.h"
#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/util/TimeSpan.h"
#include "framework/widget/LocalizeText.h"
#include "game/avatar/SocialAvatarIcon.h"
#include "game/town/dialogs/RaidResult.h"

namespace Msg {
class GetPvpTargetAns;
}

namespace game {

// The arena's building: what it makes, who waits for a fight, and how the last fights went.
class DialogBuildingRaid : public DialogBehaviour, public engine::Rows<RaidResult> {
public:
    static constexpr int32_t ArenaPlaceId = BuildingComponent::ArenaPlace;
    // Passed to GetPvpLogList when the log is filled. The number of rows follows the entries
    // received, not this constant.
    static constexpr int32_t PvPLogSize = 50;

    void Set();
    // Static because it reads just the current player's resources, so it can be asked without an
    // open dialog. With a maximum of 5000, 4999 elixir gives true and 5000 gives false.
    static bool IsCollectable();  // the player has room for more elixir

    void Init() override;
    bool Close() override;  // back to the town: the scene has nothing else to show
    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(_pvpLogIdList.size()); }

private:
    void SetProduction();
    void SetLog();
    void SetOwnCard();
    void ReadStamina();
    // Not a plain redraw: a call also takes a second off the countdown, so an extra call makes it
    // run fast.
    void UpdateStamina();     // once a second
    void UpdateProduction();  // the same

    void OnCollect();
    void OnFight();
    // The routines are started with StartRoutine. What follows their co_await runs later and
    // writes to the fields below.
    engine::Routine Collect();
    engine::Routine RequestRank();
    engine::Routine RequestOpponent();
    void ShowOpponent(const Msg::GetPvpTargetAns& answer);
    void ShowVictories(const Msg::GetPvpTargetAns& answer);

    engine::Field<engine::Object> _windowContainer{this, "_windowContainer"},
        _notFoundImage{this, "_notFoundImage"}, _numPerHourBuff{this, "_numPerHourBuff"};
    engine::Field<engine::RecyclingList> _scroller{this, "_scroller"};
    engine::Field<engine::Button> _homeButton{this, "_homeButton"}, _collectButton{this, "_collectButton"},
        _fightButton{this, "_fightButton"};
    engine::Field<engine::Text> _elixirText{this, "_elixirText"}, _trophiesText{this, "_trophiesText"},
        _pvpStaminaText{this, "_pvpStaminaText"}, _staminaTimerText{this, "_staminaTimerText"},
        _numPerHourText{this, "_numPerHourText"}, _productionText{this, "_productionText"},
        _collectTimerText{this, "_collectTimerText"};
    engine::Field<engine::Image> _staminaBar{this, "_staminaBar"}, _progressImage{this, "_progressImage"};
    // The player, and his opponent
    engine::Field<SocialAvatarIcon> _selfIcon{this, "_selfIcon"}, _peerIcon{this, "_peerIcon"};
    engine::Field<engine::Text> _level1{this, "_level1"}, _power1{this, "_power1"}, _name1{this, "_name1"},
        _guildName1{this, "_guildName1"}, _trophy1{this, "_trophy1"}, _rank1{this, "_rank1"};
    engine::Field<engine::Text> _level2{this, "_level2"}, _power2{this, "_power2"}, _name2{this, "_name2"},
        _guildName2{this, "_guildName2"}, _trophy2{this, "_trophy2"}, _rank2{this, "_rank2"};
    // The fight
    engine::Field<engine::Text> _victories{this, "_victories"}, _trophyNum{this, "_trophyNum"},
        _elixirNum{this, "_elixirNum"};
    engine::Field<LocalizeText> _fightText{this, "_fightText"};

    // The seconds are -1 while the stamina is full.
    int32_t _pvpStamina = 0, _pvpStaminaRemain = 0;  // points, and seconds until the next one
    std::vector<int32_t> _pvpLogIdList;              // the newest first
    engine::Ref<RaidResult> _baseCellView;
};

}  // namespace game
