#pragma once

#include <ranges>
#include <vector>

#include "data/playerdata/ExtendedRecords.h"
#include "data/playerdata/PlayerComponent.h"

namespace Msg {
enum DeckUseType : int;
}

namespace game {

// The player's characters, equipment and decks. A character or a piece of equipment that the player no longer
// has reads as none.
class CharaComponent : public PlayerComponent {
public:
    CharaDataShadowList CharaDataList;
    EquipDataShadowList EquipDataList;
    DeckShadowList DeckList;

    std::shared_ptr<CharaDataShadow> GetCharaDataById(int32_t charaDataId) const;
    std::shared_ptr<EquipDataShadow> GetEquipById(int32_t equipDataId) const;
    std::shared_ptr<CharaDataShadow> FavoriteChara() const;

    // --- Decks are numbered from 1, and exist as soon as they are asked for. ---
    auto GetDeckExList() {
        return std::views::iota(1, MaxDeckNum() + 1) |
               std::views::transform([this](int32_t id) { return GetDeckById(id); });
    }
    std::shared_ptr<DeckShadowEx> GetDeckById(int32_t id);  // none beyond what the player may have
    std::shared_ptr<DeckShadowEx> GetDeckByType(Msg::DeckUseType type);
    DeckShadowEx::Slot GetDeckSlotBySlotNo(int32_t deckId, int32_t slotNo);

    // Which deck was last chosen for quests, the guild's titan and the arena.
    int32_t DeckIdForQuest = 1, DeckIdForGigant = 1, DeckIdForDuel = 1;

    // --- What the player has seen. All else is marked as new. ---
    std::vector<int32_t> PrevCharaDataIdList, PrevEquipDataIdList;
    void UpdatePrevCharaIdList();
    void UpdatePrevEquipIdList();

protected:
    bool OnInit() override;
    void OnReset() override;
    void OnUpdateDirtyData(const Msg::PlayerData& dataFrom, SyncType syncType,
                           bool isForceUpdateData) override;
    void OnSaveData(SaveDataType dataType, SaveLoadData& data) override;
    void OnLoadData(SaveDataType dataType, const SaveLoadData& data) override;

private:
    int32_t MaxDeckNum() const;
};

}  // namespace game
