/*
 * Plays what a battle has brought as one chain of coroutines and tweens. Play first lets the
 * resources count up side by side and waits for the slowest of them. It then turns the lists in
 * the clear data into drops, builds two rows of invisible cells from them, and lets the cells of
 * the upper row pop up before those of the lower one. The cells and the drops they were made from
 * are matched by index, so both lists have to keep the same order.
 */
#include "game/quest/ClearGains.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/motion/Animator.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/reward/ItemUtility.h"
#include "game/sound/PostSound.h"

namespace game {
namespace {

using engine::Color;
using engine::Tweens;

constexpr float FADE_RES = 0.5f;  // seconds until a resource is fully visible
constexpr float DROP_RES = 1.0f;  // seconds in which its number is counted
constexpr float CELL_SIZE = 97, PAD_SIZE = 370;
constexpr float PopInterval = 0.15f;  // seconds from one thing to the next
constexpr size_t PoppedAlone = 9;     // things after these pop up together with the last of them
const Color _fullColor = Color::Bytes(255, 206, 0);

void PlayGain() { PostSe(engine::SoundIdOf("Play_clearing_get_items")); }

Msg::PackObjData MakePackObj(Msg::PackObjType type, int32_t id, int32_t num) {
    return PackObj{type, id, num};
}

}  // namespace

// --- Resources -------------------------------------------------------------------------------------------

engine::Tween ClearResource::Play(engine::SpriteRef icon, int32_t owned, int32_t capacity, int32_t gained) {
    // Without a store for the resource, its bar counts as full.
    const auto part = [capacity](int32_t amount) {
        // The part of the bar that an amount fills. The clamp keeps an amount above the capacity
        // at a full bar.
        return capacity > 0
                   ? std::clamp(static_cast<float>(amount) / static_cast<float>(capacity), 0.0f, 1.0f)
                   : 1;
    };
    // `owned` already contains what was gained, so the state before the battle is found by
    // subtraction. With 950 owned, 100 gained and a capacity of 1000, the bar runs from 0.85 to
    // 0.95, and neither flag is set.
    const bool wasFull = owned - gained >= capacity, isFull = owned >= capacity;
    engine::Object& object = GetObject();
    auto& group = *object.Get<engine::CanvasGroup>();
    // The tweens below run from the current values to 1, so the object has to start out invisible
    // and without size.
    group.SetAlpha(0);
    object.place.SetScale({0, 0});
    _icon->SetSprite(std::move(icon));
    _bar->SetFill(part(owned - gained));
    Show(0, wasFull);

    // A store that was full before the battle has nothing to count: its text stays "FULL", and the
    // second half of the sequence takes no time.
    const float seconds = wasFull ? 0 : DROP_RES;
    engine::Sequence steps(*this);
    steps.Append(Tweens::Fade(group, 1, FADE_RES))
        .Join(Tweens::Scale(object, 1, FADE_RES).SetEase(engine::Ease::InOutBounce))
        .AppendCallback([gained] {
            if (gained > 0) PlayGain();
        })
        .Append(Tweens::Fill(*_bar, part(owned), seconds).SetEase(engine::Ease::Linear))
        .Join(Tweens::Number(object, 0, gained, seconds, [this, wasFull](int value) { Show(value, wasFull); })
                  .SetEase(engine::Ease::Linear))
        .AppendCallback([this, gained, isFull] { Show(gained, isFull); });
    return steps;
}

// A full store shows "FULL" in place of the number. While counting, Play passes the state from
// before the battle, so a store that has just been filled changes to "FULL" only in the last step.
void ClearResource::Show(int32_t gained, bool isFull) {
    _num->SetText(isFull ? "FULL" : std::to_string(gained));
    _num->SetColor(isFull ? _fullColor : Color(1, 1, 1, 1));
}

// --- Things ----------------------------------------------------------------------------------------------

// A tap only works for things that the info dialog knows.
void PuzzleClearDrop::Awake() {
    BindTap(*_btnIcon, UiSound::None, [this] {
        if (DialogItemGetInfo::CategoryOf(_reward.Type)) OnButtonEvent(*_btnIcon);
    });
}

// Heroes and equipment come with a number of 0 from HeroDrops, and so show no number.
void PuzzleClearDrop::Refresh() {
    BaseRewardIconView::Refresh();
    _itemNum->GetObject().SetActive(_reward.Num > 0);
}

// Ends the invisibility that Fill has given the cell.
void PuzzleClearDrop::Pop(bool hasSound) {
    GetObject().Get<engine::CanvasGroup>()->SetAlpha(1);
    GetObject().Get<engine::Animator>()->Play("bs_puzzle_win_drop");
    if (hasSound) PlayGain();
}

// The battle's data names heroes and equipment by the ids of the player's own records, while an
// icon needs the id of the master data, so each is looked up first. Records that the player
// doesn't have are left out. Gems and elixir need no lookup and are listed even without a player.
std::vector<ClearGains::Drop> ClearGains::HeroDrops(const PuzzleClearData& data) {
    std::vector<Drop> drops;
    if (data.DropGem >= 1) drops.push_back({MakePackObj(Msg::PackObjType_Gem, 0, data.DropGem)});
    if (data.DropElixir >= 1) drops.push_back({MakePackObj(Msg::PackObjType_Elixir, 0, data.DropElixir)});
    const Player* player = PlayerManager::Player();
    if (!player) return drops;
    for (const int32_t id : data.DropChara)
        if (const auto chara = player->CharaAttr->GetCharaDataById(id))
            drops.push_back({MakePackObj(Msg::PackObjType_Character, chara->CharaMstId, 0)});
    for (const int32_t id : data.DropEquip)
        if (const auto equip = player->CharaAttr->GetEquipById(id))
            drops.push_back({MakePackObj(Msg::PackObjType_Equipment, equip->EquipMstId, 0)});
    return drops;
}

// The order of the lists is the order in which the items pop up. The last two lists are added
// without sound.
std::vector<ClearGains::Drop> ClearGains::ItemDrops(const PuzzleClearData& data) {
    std::vector<Drop> drops;
    const auto add = [&](const std::vector<Msg::IdNumData>& list, Msg::PackObjType type, bool hasSound) {
        for (const Msg::IdNumData& entry : list)
            drops.push_back({MakePackObj(type, entry.id(), entry.num()), hasSound});
    };
    add(data.DropGeneralItem, Msg::PackObjType_GeneralItem, true);
    add(data.DropBattleItem, Msg::PackObjType_BattleItem, true);
    add(data.DropIngredient, Msg::PackObjType_Material, true);
    add(data.DropAscention, Msg::PackObjType_Material, false);
    add(data.DropEquipMat, Msg::PackObjType_Material, false);
    return drops;
}

// Makes one cell for each drop, at the same index. It stops at the first cell that can't be made
// instead of skipping it, because a gap would give the later cells the sound of the wrong drop in
// PopUp. A row without cells is hidden.
std::vector<PuzzleClearDrop*> ClearGains::Fill(engine::Object& row, const std::vector<Drop>& drops) {
    std::vector<PuzzleClearDrop*> cells;
    for (const Drop& drop : drops) {
        auto* cell = GameObjectUtil::CreatePrefab<PuzzleClearDrop>("Quest/ClearDrop", &row);
        if (!cell) break;
        cell->SetData(drop.thing);
        // Only the alpha hides the cell. Its object stays active, unlike a row that has no cells.
        cell->GetObject().Get<engine::CanvasGroup>()->SetAlpha(0);
        cells.push_back(cell);
    }
    row.SetActive(!cells.empty());
    return cells;
}

// Takes both lists by value, since a coroutine keeps its own copies of such parameters while it
// waits. A cell can disappear in the meantime, which is why each is checked before it pops.
engine::Routine ClearGains::PopUp(std::vector<engine::Ref<PuzzleClearDrop>> cells, std::vector<Drop> drops) {
    for (size_t i = 0; i < cells.size(); ++i) {
        // With 12 things, the pauses come before indices 1 to 8, which makes 8 × 0.15 = 1.2
        // seconds; indices 9 to 11 then follow index 8 without a pause. The pause after the loop
        // separates this row from what comes next.
        if (i > 0 && i < PoppedAlone) co_await engine::Seconds(PopInterval);
        if (cells[i]) cells[i]->Pop(drops[i].hasSound);
    }
    co_await engine::Seconds(PopInterval);
}

// The shared pointer keeps the data alive for as long as the routine is waiting.
engine::Routine ClearGains::Play(std::shared_ptr<const PuzzleClearData> data) {
    co_await engine::Seconds(0.01f);
    if (const Player* player = PlayerManager::Player()) {
        const auto& stock = player->BaseAttr->Resource;
        // The order matters: entry 0 goes to the first resource view, entry 1 to the second, and
        // so on.
        const struct {
            int32_t type, owned, capacity, gained;
        } resources[] = {{Msg::PackObjType_Rice, stock.Rice, stock.RiceMax, data->DropRice},
                         {Msg::PackObjType_Iron, stock.Iron, stock.IronMax, data->DropIron},
                         {Msg::PackObjType_Recruit, stock.Recruit, stock.RecruitMax, data->DropHuman}};
        _dropResContainer->SetActive(true);
        engine::Tween last;
        for (int i = 0; i < std::min(_resources.Count(), 3); ++i) {
            const auto& [type, owned, capacity, gained] = resources[i];
            // The resources start together, so it is enough to wait for the longest. One that was
            // full takes only the 0.5 seconds of fading in, another one 0.5 + 1 = 1.5 seconds.
            const engine::Tween counting =
                _resources[i]->Play(ItemUtility::GetResourceIcon(type, false), owned, capacity, gained);
            if (i == 0 || counting.Duration() > last.Duration()) last = counting;
        }
        co_await last;
    }
    _sepLine->SetActive(true);

    const std::vector<Drop> people = HeroDrops(*data), things = ItemDrops(*data);
    // Both rows lie in one area, so the longer row decides its width. Without heroes and items the
    // area isn't opened at all.
    const size_t widest = std::max(people.size(), things.size());
    if (widest == 0) {
        co_await engine::Seconds(PopInterval);
        co_return;
    }
    _charaMatContainer->SetActive(true);
    engine::Place& area = _charaMatRect->place;
    // Five cells in the longer row make 5 × 97 + 370 = 855. The height stays as it is.
    area.SetSize({static_cast<float>(widest) * CELL_SIZE + PAD_SIZE, area.Size().y});
    const auto upper = Fill(*_charaMatUpper, people), lower = Fill(*_charaMatLower, things);
    if (!upper.empty()) co_await PopUp({upper.begin(), upper.end()}, people);
    if (!lower.empty()) co_await PopUp({lower.begin(), lower.end()}, things);
}

}  // namespace game
