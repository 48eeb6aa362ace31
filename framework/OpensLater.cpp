/*
 * Turns three checks for existence, of a scene, a layout and a dialog type, into one answer, and
 * shows the message on the way.
 */
#include "framework/OpensLater.h"

#include "engine/Layout.h"
#include "engine/Scenes.h"
#include "framework/DialogManager.h"
#include "framework/dialog/MessageBox.h"

namespace game {

namespace {

bool TellUnless(bool exists) {
    if (!exists)
        DialogManager::Instance()->CreateOkYesNoDialog(MessageStyle::Ok, "", "Common_opensLater", {}, {}, {});
    // Inverted: true tells the caller to stop.
    return !exists;
}

}  // namespace

bool OpensLater::Tell(std::string_view sceneName) { return TellUnless(engine::Scenes::Exists(sceneName)); }
bool OpensLater::TellPage(std::string_view layout) { return TellUnless(engine::Layout::Exists(layout)); }
bool OpensLater::Tell(DialogType type) { return TellUnless(DialogManager::Instance()->HasDialog(type)); }

}  // namespace game
