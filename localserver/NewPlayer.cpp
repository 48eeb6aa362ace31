/*
 * Builds the record of a brand-new account: profile, stocks, stamina, first quest, one building,
 * five heroes and a deck to hold them. The simple fields are filled first, then Give adds heroes
 * and their pictures to the same record, and three helpers add the first equipment, materials and
 * items. The whole record is returned by value, with the caller's time as the start of all its
 * clocks.
 */
#include "data/protocol/schema/GameEnum.pb.h"
#include "localserver/Accounts.h"
#include "localserver/Inventory.h"

namespace game::localserver {

Msg::PlayerData NewPlayer(int64_t vobId, int64_t now) {
    Msg::PlayerData player;
    // The shop counts the days of its offers from this time, and IsAnnounced keeps quiet for the
    // first day after it.
    player.mutable_login_data()->set_create_time(now);
    player.mutable_personal_data()->set_name("Player " + std::to_string(vobId));
    constexpr int64_t FirstHero = 10001, Border = 1, Pin = 1;
    // Three ids share one number: the hero takes the low 32 bits, the border starts at bit 32 and
    // the pin at bit 48. UpdatePlayerIcon packs them in the same way, so both must change
    // together. The constants are 64 bits wide because the shifts go beyond 32.
    player.mutable_personal_data()->set_icon_data(FirstHero | Border << 32 | Pin << 48);
    player.mutable_personal_data()->set_flags(1 << Msg::IsAgreementAccepted);
    player.mutable_guild_data()->set_guild_id(1);
    player.mutable_guild_data()->set_guild_name("Skywardens");
    player.mutable_base_data()->set_level(1);
    player.mutable_base_data()->set_free_gem(500);

    auto& resource = *player.mutable_resource();
    resource.set_rice(500);
    resource.set_iron(500);
    resource.set_rice_max(2000);
    resource.set_iron_max(2000);
    resource.set_recruit_max(100);
    resource.set_elixir_max(100);

    auto& stamina = *player.mutable_stamina();
    stamina.set_quest_stamina(20);
    stamina.set_guild_boss_stamina(3);
    stamina.set_pvp_stamina(3);
    stamina.set_quest_stamina_last_updated_time(now);
    stamina.set_guild_boss_stamina_last_updated_time(now);
    stamina.set_pvp_stamina_last_updated_time(now);

    player.mutable_quest()->set_current_quest_id(101);
    player.mutable_quest()->set_tutorial_id(1);
    player.mutable_daily_mission_data()->set_seven_days_mission_start_time(now);

    auto& skyPort = *player.add_building_list();
    skyPort.set_place_id(1);
    skyPort.set_type(Msg::SkyPort);
    skyPort.set_level(1);

    // One hero of each attribute, all in the party. Their pictures are the player's first avatars.
    for (const int32_t hero : {10001, 10002, 10003, 10014, 10020}) {
        Give(player, MakePackObj(Msg::PackObjType_Character, hero, 1), now);
        Give(player, MakePackObj(Msg::PackObjType_Avarar, hero, 1), now);
    }
    auto& deck = *player.add_deck_list();
    deck.set_id(1);
    // The slots hold 1 to 5, not hero ids such as 10001.
    deck.set_slot1(1);
    deck.set_slot2(2);
    deck.set_slot3(3);
    deck.set_slot4(4);
    deck.set_slot5(5);
    player.mutable_battle()->set_defense_deck_id(deck.id());
    GiveFirstEquipment(player, now);
    GiveFirstMaterials(player, now);
    GiveFirstItems(player, now);
    return player;
}

}  // namespace game::localserver
