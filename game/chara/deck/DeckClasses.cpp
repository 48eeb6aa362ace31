/*
 * Registers the component classes of the deck and equipment screens under text names, and some of
 * their methods under names of their own. The registration is one plain list that AddDeckClasses
 * runs through once per call.
 */
#include "game/chara/deck/DeckClasses.h"

#include "engine/objects/Classes.h"
#include "game/chara/deck/DialogProfileInfo.h"
#include "game/chara/deck/EquipLineView.h"
#include "game/chara/deck/PageEditDeck.h"
#include "game/chara/equip/DialogBuildingDetail.h"
#include "game/chara/equip/DialogBuildingEquip.h"

using engine::Classes;

namespace game {

using namespace chara;

void AddDeckClasses() {
    // The names are plain text: renaming the C++ class or method leaves them as they are, and the
    // compiler can't tell when a user of the name no longer matches.
    Classes::Add<CharaDeckLineView>("CharaDeckLineView")
        .Method("OnCharaIconLongPressEvent", &CharaDeckLineView::OnCharaIconLongPressEvent);
    // Written with its namespace because building has a class of the same name, which is
    // registered further down.
    Classes::Add<chara::EquipIconView>("EquipIconView")
        .Method("OnLongPressEvent", &chara::EquipIconView::OnLongPressEvent);
    Classes::Add<EquipLineView>("EquipLineView").Method("OnLongPressEvent", &EquipLineView::OnLongPressEvent);
    Classes::Add<ItemSetBtnView>("ItemSetBtnView")
        .Method("OnIconLongPressEvent", &ItemSetBtnView::OnIconLongPressEvent);
    // No methods are registered here, since DeckController binds its buttons and toggles itself in
    // Setup.
    Classes::Add<DeckController>("DeckController");

    Classes::Add<EditController>("EditController");
    Classes::Add<EditChara>("EditChara");
    Classes::Add<EditEquip>("EditEquip");
    Classes::Add<EditItem>("EditItem").Method("TutorialUseHealPotion", &EditItem::TutorialUseHealPotion);
    // The second type is the base class, whose behaviour this icon extends.
    Classes::Add<CharaSelectIconView, CharaIconView>("CharaSelectIconView");
    Classes::Add<EquipElementIconView>("EquipElementIconView");
    Classes::Add<ItemIconView>("ItemIconView");

    Classes::Add<PageEditDeck>("PageEditDeck")
        .Method("TutorialAutoEdit", &PageEditDeck::TutorialAutoEdit)
        .Method("TutorialAutoEditOk", &PageEditDeck::TutorialAutoEditOk)
        .Method("TutorialConfirmEquip", &PageEditDeck::TutorialConfirmEquip)
        .Method("TutorialEditItem", &PageEditDeck::TutorialEditItem)
        .Method("TutorialBackToQuest", &PageEditDeck::TutorialBackToQuest);

    Classes::Add<DialogProfileInfo>("DialogProfileInfo");
    Classes::Add<building::DialogBuildingDetail>("DialogBuildingDetail");
    Classes::Add<building::DialogBuildingEquip>("DialogBuildingEquip");
    // This is a different class from chara::EquipIconView, so it needs a name of its own.
    Classes::Add<building::EquipIconView>("ForgeEquipIcon");
    Classes::Add<building::EquipIconListView, engine::ListCell>("ForgeEquipRow");
    Classes::Add<building::EquipRatesView>("EquipRatesView");
}

}  // namespace game
