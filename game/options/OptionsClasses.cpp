/*
 * Registers the component classes of the options with the engine, each under a name by which a
 * layout can ask for it.
 */
#include "game/options/OptionsClasses.h"

#include "engine/objects/Classes.h"
#include "game/options/DialogAccount.h"
#include "game/options/DialogAccountSwitch.h"
#include "game/options/DialogAppAgreement.h"
#include "game/options/DialogOption.h"
#include "game/options/DialogOptionHelp.h"
#include "game/options/DialogPlayerName.h"

using engine::Classes;

namespace game {

// The strings have to match the names used in the layout files, which the compiler can't check. A
// new component of the options has to be added here too.
void AddOptionsClasses() {
    Classes::Add<DialogAccount>("DialogAccount");
    Classes::Add<DialogAccountSwitch>("DialogAccountSwitch");
    Classes::Add<DialogAppAgreement>("DialogAppAgreement");
    Classes::Add<DialogAppAgreementSimple>("DialogAppAgreementSimple");
    Classes::Add<DialogChargeFreeGem>("DialogChargeFreeGem");
    Classes::Add<DialogCheckMessage>("DialogCheckMessage");
    Classes::Add<DialogCommunity>("DialogCommunity");
    Classes::Add<DialogOption>("DialogOption");
    Classes::Add<DialogOptionHelp>("DialogOptionHelp");
    Classes::Add<DialogPlayerName>("DialogPlayerName");
    Classes::Add<SliderValueController>("SliderValueController");
    Classes::Add<SNSBindStateUI>("SNSBindStateUI");
}

}  // namespace game
