#include "game/social/SocialClasses.h"

#include "engine/Classes.h"
#include "framework/HomeOverlay.h"
#include "game/social/AvatarScroller.h"
#include "game/social/PopupPlayerProfile.h"
#include "game/social/ProfileStatistics.h"

using engine::Classes;

namespace game {

void AddSocialClasses() {
    Classes::Add<PopupPlayerProfile>("PopupPlayerProfile");
    Classes::Add<ProfileStatistics>("ProfileStatistics");
    Classes::Add<AvatarScroller>("AvatarScroller");
    Classes::Add<AvatarIconListView>("AvatarIconListView");
    Classes::Add<AvatarIconView>("AvatarIconView");
}

void InstallSocial() {
    HomeOverlay::Get().OpenProfile = [] { PopupPlayerProfile::Open(); };
}

}  // namespace game
