/*
 * Declares the controller of the titan screen, which keeps its state between calls in three
 * members: the damage ranking, the titan's id and a ready flag. The player's input comes in
 * through handlers such as OnFight and OnEndEditDeck, which hands over the id of a deck;
 * BeginTitanBattle takes such an id too. Methods that return engine::Routine can pause and go on
 * later, so other handlers may run before they end.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/playerdata/AnswerExtensions.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/scene/SceneController.h"

namespace game {

// The titan that the player's guild fights: how it stands, who has hurt it most, and the way to attack it.
class TitanScene : public SceneController {
public:
    void OnAwake() override;
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    // As the full width in TitanView::ShowHp, 450 would make the bar 112.5 wide for 3000 of 12000
    // hit points.
    static constexpr float MAX_HP = 450;  // the width of the full bar

    void UpdateHeaderInfo();
    void ShowTitan();
    engine::Routine RequestReward();
    engine::Routine RequestGuildAndEvent();
    void ShowLogs();
    void RankMembers();
    void ShowTopRanks();

    void OnFight();
    void OnMoreLog();
    void OnSkill();
    void OnEndEditDeck(int32_t deckId);
    engine::Routine BeginTitanBattle(int32_t deckId);

    // Each field gets its own name as text. Renaming a member leaves that text as it was, odd
    // spellings included.
    engine::Field<engine::Button> _homeButton{this, "_homeButton"}, _fightButton{this, "_fightButton"},
        _titanMoreLogButton{this, "_titanMoreLogButton"}, _skillDetailBtutton{this, "_skillDetailBtutton"};
    engine::Field<engine::Text> _titanStaminaText{this, "_titanStaminaText"},
        _titanTimerText{this, "_titanTimerText"}, _titanName{this, "_titanName"},
        _titanHpNum{this, "_titanHpNum"}, _countDown{this, "_countDown"}, _titanState{this, "_titanState"};
    engine::Field<engine::Image> _titanStaminaBar{this, "_titanStaminaBar"},
        _rarityPanel{this, "_rarityPanel"}, _titanAttribute{this, "_titanAttribute"};
    engine::Field<engine::Object> _rarityRect{this, "_rarityRect"}, _titanHpBar{this, "_titanHpBar"},
        _titanOsvek{this, "_titanOsvek"}, _skillPopup{this, "_skillPopup"},
        _contentRect{this, "_contentRect"}, _eventLogPrefab{this, "_eventLogPrefab"};
    engine::Fields<engine::Object> _topRank{this, "_topRank"};

    std::vector<TitanDamageList> _damageList;  // the strongest first
    int32_t _titanId = 0;
    bool _isReady = false;
};

}  // namespace game
