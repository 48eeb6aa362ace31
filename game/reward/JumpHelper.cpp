/*
 * Splits a link into a target and an argument and takes the player to that place. Exec does the
 * splitting and picks a handler by the target; targets without a handler are used directly as
 * scene names. The handlers check the player's state, then either show a message or leave their
 * wishes in the shared scene parameters or game hooks before changing the scene. OnSocialChat is
 * also open to other callers and does the same for a chat channel.
 */
#include "game/reward/JumpHelper.h"

#include <algorithm>
#include <cctype>
#include <optional>

#include "data/masterdata/MstDataManager.h"
#include "data/playerdata/QuestComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"

namespace game {
namespace {

void Goto(std::string_view scene) {
    if (auto* transition = TransitionManager::Instance()) transition->ChangeScene(scene);
}

void TellGuildIsMissing() { ShowMessage("Achievements_text_21", "Achievements_text_22"); }

bool IsTitanHere(const Player& player) {
    // The login state and master data are tested first, so the titan is only asked for once both
    // are ready.
    return player.GetLoginState() == LoginState::Logined && MstDataManager::IsLoaded() &&
           player.SocialAttr->GetCurrTitan() > 0;
}

// --- Where the first word of a link leads; its second word is the argument -------------------------------

void ToTitan(const Player& player) {
    if (IsTitanHere(player)) {
        Goto(TransitionManager::TITAN_SCENE);
    } else if (player.SocialAttr->GuildData.GuildId < 1) {
        TellGuildIsMissing();
    } else {
        Goto(TransitionManager::SOCIAL_SCENE);
    }
}

void ToTown(const std::string& building) {
    Msg::BuildingType type{};
    // The argument may be the name of an enum value or its number. A name that doesn't parse is
    // read as a number, with 0 as the fallback.
    if (!Msg::BuildingType_Parse(building, &type))
        type = static_cast<Msg::BuildingType>(StringExtension::ToInt(building, 0));
    // The building is passed on before the scene changes. An unknown one is left out, and the town
    // opens without a focus.
    if (type != Msg::UnknownBuildingType) GameHooks::Get().FocusBuilding(type);
    Goto(TransitionManager::BUILDING_SCENE);  // does nothing when the player is there already
}

void ToQuest(const Player& player, std::string_view area) {
    const GameHooks& hooks = GameHooks::Get();
    const int32_t areaId = StringExtension::ToInt(area, 0);
    // With the current area at 5, "Quest/3" goes straight to area 3, "Quest/7" focuses area 7 and
    // opens the quest scene, and a plain "Quest" only opens the scene.
    const bool isOpen = areaId <= player.QuestAttr->CurrentQuestArea();
    if (areaId > 0 && isOpen) return hooks.GotoQuest(areaId);
    if (areaId > 0) hooks.FocusArea(areaId);
    Goto(TransitionManager::QUEST_SCENE);
}

void ToSocial(const Player& player, std::string_view place) {
    if (place == "GlobalChat") return JumpHelper::OnSocialChat(0);
    if (place == "GuildChat") {
        if (player.SocialAttr->GuildData.GuildId < 1) return TellGuildIsMissing();
        return JumpHelper::OnSocialChat(SocialComponent::GuildChatChannel);
    }
    if (place == "Follow") {
        SocialSceneParameter& parameter = ParameterManager::Instance()->EnterSocialSceneParameter;
        // Reset first, so that nothing remains from an earlier visit, and then the category is
        // set; the other way round the reset would undo it.
        parameter.Reset();
        parameter.Category = SocialSceneParameter::TopCategory::Follow;
    }
    Goto(TransitionManager::SOCIAL_SCENE);
}

void ToArena(const Player& player) {
    if (!player.DuelEnable()) return ShowMessage("Achievements_text_23");
    ParameterManager::Instance()->EnterPvpSceneParameter.Reset();  // not to the last opponent again
    Goto(TransitionManager::PVP_SCENE);
}

bool IsWordPart(char c) {
    // std::isalnum is undefined for negative values, which a plain char may have. Bytes from 0x80
    // up count as part of a word, so UTF-8 text isn't cut in the middle of a character.
    const auto byte = static_cast<unsigned char>(c);
    return std::isalnum(byte) || c == '_' || byte >= 0x80;
}

// Cuts the word off the front of the caller's view: "Quest/3" returns "Quest" and leaves "/3". If
// the text doesn't start with a word, the result is empty and the text stays as it is.
std::string_view TakeWord(std::string_view& text) {
    const auto end = std::ranges::find_if_not(text, IsWordPart);
    const std::string_view word = text.substr(0, end - text.begin());
    text.remove_prefix(word.size());
    return word;
}

}  // namespace

void JumpHelper::Exec(std::string_view link) {
    // Skips quotes, slashes or blanks before the first word. A link without any word becomes
    // empty, and the test on target below ends the call.
    link.remove_prefix(std::ranges::find_if(link, IsWordPart) - link.begin());
    const std::string_view target = TakeWord(link);
    // Only a slash directly after the target leads to an argument. In "Quest 3" the rest begins
    // with a blank, so the argument is empty.
    if (link.starts_with('/')) link.remove_prefix(1);
    const std::string_view argument = TakeWord(link);
    const Player* player = PlayerManager::Player();
    if (target.empty() || !player) return;

    if (target == "Titan") {
        ToTitan(*player);
    } else if (target == TransitionManager::BUILDING_SCENE) {
        ToTown(std::string(argument));
    } else if (target == "Gacha") {
        GameHooks::Get().GotoGacha();
    } else if (target == "Quest") {
        ToQuest(*player, argument);
    } else if (target == "Social") {
        ToSocial(*player, argument);
    } else if (target == "Pvp") {
        ToArena(*player);
    } else if (target == TransitionManager::SHOP_SCENE) {
        OpenShop(ShopSceneParamer::Display::Recommend);
    } else if (target == "EventDungeon" && !player->EventMapEnable()) {
        ShowMessage("Achievements_text_24");
    } else {
        Goto(target);
    }
}

void JumpHelper::OnSocialChat(int32_t channel) {
    SocialSceneParameter& parameter = ParameterManager::Instance()->EnterSocialSceneParameter;
    parameter.Reset();
    parameter.StartDisplay = SocialSceneParameter::Display::Chat;
    // Needs a logged-in player object, which Exec has checked before it gets here; other callers
    // must make sure of it themselves.
    PlayerManager::Player()->SocialAttr->LastSawChatChannel = channel;
    Goto(TransitionManager::SOCIAL_SCENE);
}

}  // namespace game
