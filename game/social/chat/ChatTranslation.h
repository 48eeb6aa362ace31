#pragma once

#include <memory>
#include <string>

#include "data/playerdata/SocialComponent.h"

namespace game {

// Lines of the chats in the player's own language. Turn switches between the translation and the original,
// and sends ChatDataChanged when the other text is there.
struct ChatTranslation {
    // Shown when a translation fails. Only this text may contain markup.
    static const char* const Failed;

    static void Turn(const SocialComponent::ChatLine& line);  // shows a loading dialog meanwhile
    static void Turn(const std::shared_ptr<GuildPostShadowEx>& post);

    static std::string TextOf(const SocialComponent::ChatLine& line);
    static std::string TextOf(const GuildPostShadowEx& post);
};

}  // namespace game
