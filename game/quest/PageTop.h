/*
 * Declares a page that prepares one quest, which can be a normal one or a dungeon's. Outside code
 * enters through an Open overload, by ids or by a dungeon quest record, and the dungeon pointer
 * keeps the two cases apart afterwards. The methods share that choice, the id of the current party
 * and the lists of party pages and icons. Display, party switching, skipping and starting are
 * split into private methods, so the tutorial gets two small public wrappers.
 */
#pragma once

#include <set>
#include <vector>

#include "framework/scene/PageUIView.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/SnapScrollRect.h"
#include "game/chara/deck/ItemSetBtnView.h"
#include "game/chara/deck/PageEditDeck.h"
#include "game/quest/QuestIcons.h"

namespace game {

// Before a quest: what awaits the player there, and the party and battle items that he takes along.
class PageTop : public PageUIView {
public:
    static PageTop* Open(int32_t areaId, int32_t questId);
    static PageTop* Open(const DungeonQuestMst& quest);

    // --- The tutorial calls these by name ---
    void TutorialOpenDeck() { EditDeck(chara::EditMode::None, 0); }
    // AddQuestClasses registers both wrappers under their names as strings, so a rename has to be
    // made there too.
    void TutorialGotoGuest() { OpenGuests(); }

    void OnAwake() override;
    void OnStart() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    // Private, so that other code has to come through an Open overload, which is told the quest to
    // show.
    static PageTop* Make();
    bool IsDungeon() const { return dungeon; }
    const NormalQuestMst* Quest() const;  // a dungeon's, too
    // This result and the next are pointers and can be null, so test them before use.
    const DungeonAreaMst* SpecialArea() const;
    const std::vector<SpecialCharacter>* SpecialCharas() const;

    void ShowQuest();
    void ShowEnemies();
    void ShowEnemy(int index, int32_t monsterId, int32_t attribute);
    void ShowDrops();

    void ShowDeck(int32_t deckId);
    void MakeDeckPages();
    void MakeDeckIcons(int32_t deckId);
    void RefreshDeckInfo(int32_t deckId);
    void RefreshPower(int32_t deckId);
    void RefreshItems();
    void ScrollToDeck(int32_t deckId);
    // Next and Previous work from the id passed in and, being const, leave _deckId alone; the
    // caller has to act on the result.
    int32_t Next(int32_t deckId) const;
    int32_t Previous(int32_t deckId) const;
    static int32_t MaxDeckNum();
    std::vector<int32_t> Heroes() const;  // of the party that is shown, by their master ids

    void RefreshScore();
    void ShowScoreBalloon();

    void CountSkipTickets();
    void OpenSkip();

    void EditDeck(chara::EditMode mode, int32_t slotNo);
    void StartQuest();
    void OpenGuests();

    // The string beside each member repeats its name exactly, with or without the underscore, as
    // scoreBase shows. It is the key for the binding, so don't tidy one without the other.
    engine::Field<engine::Image> _midashi{this, "_midashi"};
    engine::Setting<std::string> _midashiNormal{this, "_midashiNormal"}, _midashiHard{this, "_midashiHard"};
    engine::Setting<std::string> _nodeOn{this, "_nodeOn"}, _nodeOff{this, "_nodeOff"};
    engine::Field<engine::Object> _middle{this, "_middle"}, _footer{this, "_footer"};
    engine::Fields<engine::Image> _enemyIconList{this, "_enemyIconList"};
    engine::Field<SnapScrollRect> _deckScroller{this, "_deckScroller"};
    engine::Field<engine::Text> _deckName{this, "_deckName"}, _deckPower{this, "_deckPower"};
    engine::Field<engine::Text> _deckScore{this, "_deckScore"}, _waveCount{this, "_waveCount"};
    engine::Field<engine::Text> _enemySidePower{this, "_enemySidePower"},
        _staminaEnterBtn{this, "_staminaEnterBtn"};
    engine::Field<engine::Object> _deckIndexNode1{this, "_deckIndexNode1"}, _deckNode{this, "_deckNode"};
    engine::Field<engine::Object> _rewardNode{this, "_rewardNode"};
    engine::Fields<chara::ItemSetBtnView> _questIconList{this, "_questIconList"};
    engine::Field<engine::Button> _btnNext{this, "_btnNext"}, _btnEditHero{this, "_btnEditHero"};
    engine::Field<engine::Button> _btnDeckLeft{this, "_btnDeckLeft"}, _btnDeckRight{this, "_btnDeckRight"};
    engine::Field<engine::Button> _btnAutoWin{this, "_btnAutoWin"}, scoreBase{this, "scoreBase"};
    engine::Field<engine::Object> confirmNode{this, "confirmNode"}, confirmReward{this, "confirmReward"};
    engine::Field<engine::Object> powerBase{this, "powerBase"};
    engine::Field<LocalizeText> confirmRewardTitle{this, "confirmRewardTitle"};

    int32_t _areaId = 0, _questId = 0;
    // Null for a normal quest, which is what IsDungeon tests. It points at the record and holds no
    // copy, so the record must outlive its use here.
    const DungeonQuestMst* dungeon = nullptr;
    int32_t _deckId = 1;
    // As a set it holds an id once, however often that id is inserted.
    std::set<int32_t> _createdDeckIdList;
    std::vector<engine::Ref<engine::Object>> _deckNodeList;
    std::vector<engine::Ref<DeckIconView>> _deckIconList;
    int32_t _skipTicketNum = 0;
};

}  // namespace game
