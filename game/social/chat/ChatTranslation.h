#pragma once

#include <memory>
#include <string>

#include "data/playerdata/SocialComponent.h"

namespace game {

// Translates lines of the chats into the player's language. Turn switches a line between the original and the
// translation, and triggers ChatDataChanged when the new text is available.
struct ChatTranslation {
    // Shown when a translation fails. Only this text may contain markup.
    static const char* const Failed;

    static void Turn(const SocialComponent::ChatLine& line);  // shows a loading dialog until the answer
    static void Turn(const std::shared_ptr<GuildPostShadowEx>& post);

    static std::string TextOf(const SocialComponent::ChatLine& line);
    static std::string TextOf(const GuildPostShadowEx& post);
};

}  // namespace game
