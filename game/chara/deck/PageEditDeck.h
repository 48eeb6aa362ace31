#pragma once

#include <functional>
#include <optional>

#include "framework/widget/CustomButton.h"
#include "game/chara/PageBaseBg.h"
#include "game/chara/deck/DeckController.h"
#include "game/chara/deck/EditChara.h"
#include "game/chara/deck/EditController.h"
#include "game/chara/deck/EditEquip.h"
#include "game/chara/deck/EditItem.h"

namespace game::chara {

// Where the player arranges his decks. It works on a copy of them (ParamDeck) and saves that when it closes;
// then the event DeckEditted tells which deck was in view last, unless nothing has changed.
class PageEditDeck : public CharaPage {
public:
    using SpecialCharas = DeckController::SpecialCharas;

    // The page that the player came from.
    enum class MovePoint : int32_t { Chara = -1, Quest = 0, Dungion = 1, Gigant = 2, DuelTop = 3, Duel = 4 };
    struct MovePointParams {
        MovePoint MovePointType = MovePoint::Chara;
        const DungeonQuestMst* Dungeon = nullptr;     // that the player prepares for
        bool IsEnableUseRecommendDeckSetting = true;  // shows the buttons that choose what a deck is used for
    };

    // For the guild's titan: a button calls `onFight` with the deck in view. `onFight` has to save the decks.
    static PageEditDeck* Open(int32_t deckId, std::function<void(int32_t deckId)> onFight);
    // For everything else. Without a node the page lies below the scene's page controller.
    static PageEditDeck* Open(int32_t deckId, engine::Object* parentNode, bool isUseTransition);
    // Call it right after Open. With the mode Chara or Item, the list for the place `slotNo` is open from the
    // beginning.
    void SetData(EditMode mode, int32_t slotNo, MovePointParams params);

    // --- The tutorial calls these by name ---
    void TutorialAutoEdit();
    void TutorialAutoEditOk();
    void TutorialConfirmEquip() {}
    void TutorialEditItem();
    void TutorialBackToQuest() { PageBack(); }

    void OnAwake() override;
    void OnStart() override;
    engine::Routine PreCloseProcess() override;
    void OnGameEvent(GameEventType type, int64_t param, const GameEventObject& object) override;

private:
    static PageEditDeck* Make(int32_t deckId, engine::Object* parentNode, bool isUseTransition);
    SpecialCharas GetCurrentSpecialCharaDataList() const;
    void ShowDeckNo();
    bool TakesTaps() const { return !_editController->IsEnding(); }

    // None closes the open list. For `slotNo1` and `slotNo2` see DeckController::SetEditMode.
    void ChangeEditMode(EditMode mode, int32_t slotNo1 = 0, int32_t slotNo2 = 0);
    bool OpenEditChara(int32_t deckId, int32_t slotNo, bool isUseAnim);
    bool OpenEditItem(int32_t deckId, int32_t slotNo, bool isUseAnim);
    void EndListOrPage();
    void RefreshList();

    void OnSelectCharaEvent(CharaDeckLineView& line);
    void OnRemoveCharaEvent(CharaDeckLineView& line);
    void OnEditCharaViewEvent(EditCharaCommand command, int32_t deckId, int32_t deckSlotNo,
                              int32_t charaDataId);
    void ChangeCharaInSlot(int32_t deckId, int32_t deckSlotNo, int32_t charaDataId);
    void SetNewChara(CharaDeckLineView& line, int32_t charaDataId);
    void ChangeCharaAutomaticaly(int32_t deckId);

    void OnSelectEquipEvent(EquipIconView& icon);
    void OnRemoveEquipEvent(EquipIconView& icon);
    void OnEditEquipViewEvent(EditEquipCommand command, int32_t deckId, int32_t deckSlotNo,
                              int32_t equipDataId);
    void ChangeEquipAutomaticaly(int32_t deckId, int32_t deckSlotNo);

    void OnSelectItemEvent(int32_t deckId, int32_t slotNo);
    void OnRemoveItemEvent(int32_t deckId, int32_t slotNo);
    void OnEditItemViewEvent(EditItemCommand command, int32_t deckId, int32_t itemId);

    void OnButtonEvent(engine::Button& button);
    void AskForAutoEditOfDeck();
    void BuyDeck();

    engine::Field<DeckController> _deckController{this, "_deckController"};
    engine::Field<EditController> _editController{this, "_editController"};
    engine::Field<CustomButton> _btnAutoEdit{this, "_btnAutoEdit"};
    engine::Field<engine::Button> _btnAddDeck{this, "_btnAddDeck"}, _btnFightTitan{this, "_btnFightTitan"};
    engine::Field<engine::Text> _deckIndex{this, "_deckIndex"}, _deckNum{this, "_deckNum"};

    int32_t _initDeckId = 1;
    EditMode _initEditMode = EditMode::None;
    int32_t _initEditSlotNo = 0;
    std::optional<MovePointParams> _movePointParams;
};

}  // namespace game::chara
