#pragma once

#include <memory>
#include <string>

#include "data/playerdata/SocialComponent.h"

namespace game {

// Lines of the chats in the player's own language. Each press turns between the translation and what was
// written; ChatDataChanged tells when there is something else to show.
struct ChatTranslation {
    // Stands in the place of a translation that there isn't. The only text of a line that is markup.
    static const char* const Failed;

    static void Turn(const SocialComponent::ChatLine& line);  // with the waiting sign
    static void Turn(const std::shared_ptr<GuildPostShadowEx>& post);

    static std::string TextOf(const SocialComponent::ChatLine& line);
    static std::string TextOf(const GuildPostShadowEx& post);
};

}  // namespace game
