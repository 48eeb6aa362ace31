/*
 * Registers the pages, views, list cells and dialogs of the guild screens with the engine's class
 * table, each under a string name.
 */
#include "game/social/guild/GuildClasses.h"

#include "engine/objects/Classes.h"
#include "game/social/guild/DialogGuildDisband.h"
#include "game/social/guild/DialogGuildInfo.h"
#include "game/social/guild/DialogGuildLanguage.h"
#include "game/social/guild/DialogGuildMemberSetting.h"
#include "game/social/guild/DialogGuildSearch.h"
#include "game/social/guild/DialogGuildSetting.h"
#include "game/social/guild/PageGuild.h"
#include "game/social/guild/PageGuildCreate.h"
#include "game/social/guild/PageGuildGigant.h"
#include "game/social/guild/PageGuildSearch.h"

using engine::Classes;

namespace game {

// Each string equals its C++ class name but is written separately, so renaming a class doesn't
// change the name it is registered under. The pages also pass PageContent, and the list cells
// engine::ListCell, as a second type.
void AddGuildClasses() {
    Classes::Add<PageGuild, PageContent>("PageGuild");
    Classes::Add<PageGuildSearch, PageContent>("PageGuildSearch");
    Classes::Add<PageGuildCreate, PageContent>("PageGuildCreate");
    Classes::Add<PageGuildGigant, PageContent>("PageGuildGigant");

    // Several of these views have no include of their own here. GuildInfoView and GuildMembers,
    // for instance, come in through DialogGuildInfo.h, so removing a dialog's header can break
    // these lines as well.
    Classes::Add<GuildInfoView>("GuildInfoView");
    Classes::Add<GuildMembers>("GuildMembers");
    Classes::Add<GuildMemberListView, engine::ListCell>("GuildMemberListView");
    Classes::Add<GuildListView, engine::ListCell>("GuildListView");
    Classes::Add<GuildListSimpleView>("GuildListSimpleView");
    Classes::Add<GuildGigantListView>("GuildGigantListView");
    Classes::Add<GuildSearchView>("GuildSearchView");
    Classes::Add<GuildSettingView>("GuildSettingView");
    Classes::Add<ScrollGuildIconBox>("ScrollGuildIconBox");
    Classes::Add<GuildIconCell, engine::ListCell>("GuildIconCell");

    Classes::Add<DialogGuildInfo>("DialogGuildInfo");
    Classes::Add<DialogGuildSearch>("DialogGuildSearch");
    Classes::Add<DialogGuildSetting>("DialogGuildSetting");
    Classes::Add<DialogGuildMemberSetting>("DialogGuildMemberSetting");
    Classes::Add<DialogGuildDisband>("DialogGuildDisband");
    Classes::Add<DialogGuildLanguage>("DialogGuildLanguage");
}

}  // namespace game
