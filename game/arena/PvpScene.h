#pragma once

#include "data/protocol/ResultCode.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "framework/scene/SceneController.h"
#include "framework/widget/LocalizeText.h"
#include "game/arena/DuelDeckPager.h"
#include "game/arena/PeerView.h"
#include "game/arena/WinStreakView.h"
#include "game/quest/QuestIcons.h"

namespace game {

// The arena. Its entrance tells how the player stands: league, streak, and the deck that defends him. From
// there, or at once when the player comes with EnterPvpParameter::IsMain, it looks for an opponent and shows
// both teams face to face; then the fight begins.
class PvpScene : public SceneController {
public:
    static int32_t GetRerollRice();  // what another opponent costs

    void OnAwake() override;
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    void BindUiData();
    engine::Routine RequestRankData();
    void InitializeStart();
    void ShowLeague();
    void PrepareDefenseDeck();
    void UpdateHeaderInfo();
    void ShowMain(bool isOn);  // both teams, or the entrance
    void OnBack();

    // --- Decks ---
    void OnEdit(int32_t slotNo);  // 0: the deck as a whole
    void OnDeckEditted(int32_t deckId);
    void ShowEffects(bool isOn);
    void CheckDeckPageClosed();  // called once a second

    // --- Opponents and fights (PvpSearch.cpp) ---
    engine::Routine RequestPeerData(bool isReroll);
    engine::Routine RequestTargetForWinStreak();
    engine::Routine StartFightRequest();
    void ShowFightRefusal(Msg::ResultCode result);
    engine::Routine RequestStreakReward();
    void UpdateWinStreak(const std::vector<int32_t>& trophies);
    void OnFight();
    void OnReroll();
    void OnStreakButton();

    template <class T>
    using Field = engine::Field<T>;
    using Button = Field<engine::Button>;
    using Text = Field<engine::Text>;

    Field<engine::Object> _safeArea{this, "SafeArea"}, _black{this, "_black"};
    Field<engine::Object> _enterCanvas{this, "_enterCanvas"}, _mainCanvas{this, "_mainCanvas"};
    Field<engine::Object> _enterEffect{this, "_enterEffect"}, _mainEffect{this, "_mainEffect"},
        _vsEffect{this, "_vsEffect"};
    Text _pvpStaminaText{this, "_pvpStaminaText"}, _staminaTimerText{this, "_staminaTimerText"},
        _foodText{this, "_foodText"};
    Field<engine::Image> _foodBar{this, "_foodBar"};

    Button _btnHome{this, "_btnHome"}, _backButton{this, "_backButton"},
        _leaderBoardButton{this, "_leaderBoardButton"}, _findOpponent{this, "_findOpponent"},
        _raidArenaButton{this, "_raidArenaButton"}, _challengeButton{this, "_challengeButton"},
        _winStreakButton{this, "_winStreakButton"}, _rerollButton{this, "_rerollButton"},
        _fightButton{this, "_fightButton"};
    Button _editDeckButton{this, "_editDeckButton"}, _editMainDeckButton{this, "_editMainDeckButton"},
        _editMainDeckMinButton{this, "_editMainDeckMinButton"};

    // --- The entrance ---
    Field<SocialAvatarIcon> _enterProfile{this, "_enterProfile"};
    Text _enterLevel{this, "_enterLevel"}, _enterPlayerName{this, "_enterPlayerName"},
        _enterTrophy{this, "_enterTrophy"}, _enterGuildName{this, "_enterGuildName"},
        _enterElixir{this, "_enterElixir"}, _globalRank{this, "_globalRank"};
    Field<engine::Image> _rankBg{this, "_rankBg"}, _rankPanel{this, "_rankPanel"};
    // By league.
    engine::Setting<std::string> _rankBanner{this, "_rankBanner"}, _rankFrame{this, "_rankFrame"};
    Field<LocalizeText> _rankTitle{this, "_rankTitle"};
    Text _rankNum{this, "_rankNum"};
    engine::Fields<DeckIconView> _defenseIcons{this, "IconDeck"};
    Text _defenseTeamPower{this, "_defenseTeamPower"}, _defenseTeamId{this, "_defenseTeamId"};
    Field<WinStreakView> _winStreak{this, "_winStreak"};

    // --- Both teams ---
    Field<DuelDeckPager> _selfDecks{this, "_selfDecks"};
    Field<SocialAvatarIcon> _selfProfile{this, "_selfProfile"};
    Text _selfName{this, "_selfName"}, _selfLevel{this, "_selfLevel"}, _selfTrophy{this, "_selfTrophy"},
        _selfRank{this, "_selfRank"}, _selfGuildName{this, "_selfGuildName"},
        _selfVictories{this, "_selfVictories"};
    Field<PeerView> _peer{this, "_peer"};
    Text _trophyInfo{this, "_trophyInfo"}, _elixirInfo{this, "_elixirInfo"}, _rerollNum{this, "_rerollNum"},
        _useStaminaNum{this, "_useStaminaNum"};

    int32_t _myRank = 0, _defenseDeckId = 1;
    bool _inEdit = false;  // the page that edits decks is open
};

}  // namespace game
