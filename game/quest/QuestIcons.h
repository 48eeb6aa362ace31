#pragma once

#include "data/masterdata/PackObj.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "game/assets/AsyncImage.h"
#include "game/chara/CharaAscenssion.h"
#include "game/reward/Rarity.h"

namespace game {

struct DungeonQuestMst;

// A member of a party, on the pages before a battle. The page that shows it sets what a tap does.
class DeckIconView : public engine::Component {
public:
    int32_t DeckId = -1, DeckSlotNo = -1;
    const DungeonQuestMst* quest = nullptr;  // the dungeon's quest, whose special characters are stronger

    static DeckIconView* Create(int32_t deckId, int32_t deckSlotNo, engine::Object* parent,
                                const DungeonQuestMst* quest);
    void Set(int32_t deckId, int32_t slotId);
    void Refresh();
    int32_t CharaDataId() const;  // 0 for an empty place
    CustomButton* BtnCharaIcon() const { return _btnIcon.Get(); }
    void OnCharaIconLongPressEvent();

    void Awake() override;

private:
    engine::Field<engine::Object> _root{this, "_root"}, _empty{this, "_empty"};
    AsyncImage _icon{this, "_icon"};
    engine::Field<engine::Image> _iconBg{this, "_iconBg"}, _iconTopFrame{this, "_iconTopFrame"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"}, _iconBuff{this, "_iconBuff"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Field<engine::Text> _levelText{this, "_levelText"}, _charaPower{this, "_charaPower"};
    engine::Field<engine::Text> _charaName{this, "_charaName"};
    engine::Field<CharaAscenssion> _ascension{this, "_ascension"};
    engine::Field<CustomButton> _btnIcon{this, "_btnIcon"};
};

// Opens the details of a reward or a character. The dialog that contains `from` is hidden until they are
// closed.
void ShowInfoInPlaceOfDialog(int32_t type, int32_t id, const engine::Object& from);

// A reward that can be found or won. A tap opens its details.
class RewardIconView : public engine::Component {
public:
    enum class Frame : int32_t { White = 0, Blue = 1 };
    bool AutoHiddenDialogForCharacter = false;  // its dialog is hidden while a character is shown

    static RewardIconView* Create(int32_t type, int32_t itemMstId, engine::Object* parent, Frame frame);
    static RewardIconView* Create(const PackObj& data, engine::Object* parent, Frame frame);
    void SetData(const PackObj& data, Frame frame);

    void Awake() override;

private:
    void Refresh();
    void OnTap();

    engine::Field<engine::Button> _btnIcon{this, "_btnIcon"};
    engine::Field<engine::Image> _frameIcon{this, "_frameIcon"}, _rewardIcon{this, "_rewardIcon"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    engine::Field<engine::Text> _num{this, "_num"};
    engine::Setting<std::string> _frameWhite{this, "_frameWhite"}, _frameBlue{this, "_frameBlue"};
    PackObj _packObjData;
    Frame _useIconFrameType = Frame::White;
};

// A reward that a dungeon's quest always gives.
class ConfirmIconView : public engine::Component {
public:
    static ConfirmIconView* Create(const PackObj& item, engine::Object* parent);
    void Awake() override;

private:
    void Set(const PackObj& data);
    void OnTap();

    engine::Field<engine::Button> _btnIcon{this, "_btnIcon"};
    engine::Field<engine::Image> _rewardIcon{this, "_rewardIcon"};
    engine::Field<engine::Text> _num{this, "_num"};
    engine::Field<Rarity> rarity{this, "rarity"};
    PackObj item;
};

}  // namespace game
