/*
 * Connects the game to a local server that runs within the test, so that deck and equipment
 * changes travel as real requests. SetUp() prepares the account on the server, and a test then
 * calls Login(), optionally with further changes, to bring that state into the client. The Add
 * functions edit the server's data and so belong in such a change, while Stored() reads the
 * client's copy and Saves() the requests that the server has received.
 */
#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "framework/ServerConfig.h"
#include "framework/scene/PageController.h"
#include "game/chara/deck/PageEditDeck.h"
#include "game/chara/deck/ParamDeck.h"
#include "localserver/LocalServer.h"
#include "tests/game/reward/RewardTest.h"
#include "tests/support/SignedIn.h"

// A local server, and a player on it to whom a test gives characters, equipment and items.
class DeckTest : public RewardTest {
protected:
    static constexpr int64_t Account = 7001;

    void SetUp() override {
        AddScene("Chara",
                 "<Image name='Pages' component='SceneController PageController' anchor='stretch' "
                 "color='#3a5ba8'/>");
        RewardTest::SetUp();
        // The provider is shared by the whole program, so the destructor takes it away again.
        game::SdkInfo::Provide(std::make_unique<SignedIn>());
        game::ServerConfig::LoginUrl = server.Address();
        server.Change(Account, [](Msg::PlayerData& player) {
            player.mutable_base_data()->set_level(10);  // two places for equipment
            player.clear_equip_data_list();
            player.clear_item_data_list();
            player.mutable_battle()->set_defense_deck_id(1);
        });
    }
    ~DeckTest() override { game::SdkInfo::Provide(nullptr); }

    // The change goes to the server before the login, because the client takes over the player's
    // data when it logs in. A failed ASSERT leaves only this function, not the test that called
    // it.
    void Login(const std::function<void(Msg::PlayerData&)>& change = {}) {
        if (change) server.Change(Account, change);
        game::PlayerManager& manager = *game::PlayerManager::Instance();
        manager.StartOver();
        manager.Login(Account);
        ASSERT_TRUE(driver.RunUntil([&] { return !manager.IsLoginPending(); }));
        ASSERT_TRUE(player().CharaAttr->GetCharaDataById(1));
    }

    // --- What the player has ---
    static int32_t AddChara(Msg::PlayerData& player, int32_t mstId, int32_t level) {
        auto& chara = *player.add_chara_data_list();
        // The new entry already counts, so the sixth character gets id 6. This is unique as long
        // as the ids before it run from 1 without gaps.
        chara.set_id(player.chara_data_list_size());
        chara.set_chara_mst_id(mstId);
        chara.set_level(level);
        chara.set_skill_level(1);
        return chara.id();
    }
    static int32_t AddEquip(Msg::PlayerData& player, int32_t mstId, int32_t level) {
        auto& equip = *player.add_equip_data_list();
        equip.set_id(player.equip_data_list_size());
        equip.set_equip_mst_id(mstId);
        equip.set_level(level);
        return equip.id();
    }
    static void AddItem(Msg::PlayerData& player, int32_t mstId, int32_t num) {
        auto& item = *player.add_item_data_list();
        // Item ids are the master id moved up by BattleItem, so callers pass the bare master id.
        item.set_id(Msg::BattleItem + mstId);
        item.set_num(num);
    }

    static game::chara::ParamDeck& decks() { return game::chara::ParamDeck::Instance(); }
    std::vector<int32_t> Stored(int32_t deckId) const {
        std::vector<int32_t> ids;
        for (int32_t slotNo = 1; slotNo <= 5; ++slotNo)
            ids.push_back(player().CharaAttr->GetDeckById(deckId)->CharaId(slotNo));
        return ids;
    }
    int Saves() const {
        const auto requests = server.Requests();
        return static_cast<int>(std::count(requests.begin(), requests.end(), Msg::SetDeckReqType));
    }

    // Mutable so that Saves() can stay const while it asks the server for its requests.
    mutable game::localserver::LocalServer server;
};
