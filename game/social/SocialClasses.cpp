/*
 * Connects the social components to the rest of the program in two independent steps.
 * AddSocialClasses registers the classes under the names by which layouts refer to them, so it has
 * to run before such a layout is loaded. InstallSocial sets the callback that opens the profile.
 */
#include "game/social/SocialClasses.h"

#include "engine/objects/Classes.h"
#include "framework/shared/HomeOverlay.h"
#include "game/social/AvatarScroller.h"
#include "game/social/DialogPlayerInfo.h"
#include "game/social/PageFollower.h"
#include "game/social/PopupPlayerProfile.h"
#include "game/social/ProfileStatistics.h"
#include "game/social/SceneSocial.h"
#include "game/social/SelectMenu.h"
#include "game/social/chat/DialogChatBlock.h"
#include "game/social/chat/DialogChatReport.h"
#include "game/social/chat/SocialChatView.h"
#include "game/social/guild/GuildClasses.h"
#include "game/social/leaderboard/DialogLeaderBoard.h"

using engine::Classes;

namespace game {

void AddSocialClasses() {
    // The string is the key and the template argument the class. If a class is renamed in C++, its
    // string has to stay the same for existing layouts to find it.
    Classes::Add<PopupPlayerProfile>("PopupPlayerProfile");
    Classes::Add<ProfileStatistics>("ProfileStatistics");
    Classes::Add<AvatarScroller>("AvatarScroller");
    Classes::Add<AvatarIconListView, engine::ListCell>("AvatarIconListView");
    Classes::Add<AvatarIconView>("AvatarIconView");

    // The second template argument names a base class, here the SceneController from which
    // SceneSocial derives. List cells and pages are registered with their bases in the same way.
    Classes::Add<SceneSocial, SceneController>("SceneSocial");
    Classes::Add<SocialTopView>("SocialTopView");
    Classes::Add<SelectMenu>("SelectMenu");
    // SocialTopView creates its pages as PageContent and does not know their concrete classes, so
    // the base matters here.
    Classes::Add<PageFollower, PageContent>("PageFollower");
    Classes::Add<PlayerSearchView>("PlayerSearchView");
    Classes::Add<PlayerFollowListView, engine::ListCell>("PlayerFollowListView");
    Classes::Add<DialogPlayerInfo>("DialogPlayerInfo");

    Classes::Add<DialogLeaderBoard>("DialogLeaderBoard");
    Classes::Add<LeaderBoardPlayerListView, engine::ListCell>("LeaderBoardPlayerListView");
    Classes::Add<LeaderBoardGuildListView, engine::ListCell>("LeaderBoardGuildListView");
    Classes::Add<PlayerRanking>("PlayerRanking");
    Classes::Add<GuildRanking>("GuildRanking");

    Classes::Add<SocialChatView>("SocialChatView");
    Classes::Add<ChatContentGlobalView>("ChatContentGlobalView");
    Classes::Add<ChatContentGuildView>("ChatContentGuildView");
    Classes::Add<ChatPlayerMsgListView, engine::ListCell>("ChatPlayerMsgListView");
    Classes::Add<ChatGlobalPlayerMenu>("ChatGlobalPlayerMenu");
    Classes::Add<ChatSystemMsg1ListView, engine::ListCell>("ChatSystemMsg1ListView");
    Classes::Add<ChatSystemMsg2ListView, engine::ListCell>("ChatSystemMsg2ListView");
    Classes::Add<ChatGigantRankingElement, engine::ListCell>("ChatGigantRankingElement");
    Classes::Add<DialogChatBlock>("DialogChatBlock");
    Classes::Add<ChatBlockListView, engine::ListCell>("ChatBlockListView");
    Classes::Add<DialogChatReport>("DialogChatReport");
    // The guild classes have their own list. Calling it from here means that whoever calls
    // AddSocialClasses need not register them separately.
    AddGuildClasses();
}

void InstallSocial() {
    // A plain assignment, so a second call replaces the callback and does not add another. The
    // lambda captures nothing and therefore depends on no object's lifetime.
    HomeOverlay::Get().OpenProfile = [] { PopupPlayerProfile::Open(); };
}

}  // namespace game
