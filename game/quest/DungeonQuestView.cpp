/*
 * Fills the rows of a recycled list with dungeon quests and opens the preparation page for the one
 * that is tapped. The view's row callback hands a quest from the stored list to its row, which
 * keeps a pointer to it and draws everything from that quest and its state. The taps bound in
 * Awake read the pointer when the tap comes, so a row that is reused for another quest needs no
 * new binding. The quests are held by pointer only and have to outlive the list.
 */
#include "game/quest/DungeonQuestView.h"

#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/ColorExtensions.h"
#include "framework/widget/ButtonExtension.h"
#include "game/quest/PageTop.h"
#include "game/reward/PackObjHelper.h"

namespace game::EventDungeon {
namespace {

std::string TrainerIcon(const PackObj& reward) {
    constexpr const char* names[] = {"icon_trainer_red", "icon_trainer_blue", "icon_trainer_green",
                                     "icon_trainer_yellow", "icon_trainer_purple"};
    const int attribute = static_cast<int>(PackObjHelper::GetCharaAttribute(reward));
    // Attributes count from 1 and the names from 0, so attribute 2 gives icon_trainer_blue. A
    // value outside 1 to 5 leaves the bare folder path.
    return std::string("Asset/EventDungeon/Icon/") +
           (attribute >= 1 && attribute <= std::ssize(names) ? names[attribute - 1] : "");
}

}  // namespace

// --- A quest ---------------------------------------------------------------------------------------------

void QuestNode::Awake() {
    BindTap(*btn, UiSound::Play_ui_select_b, [this] {
        // Does nothing until Setup has given the row a quest and the list has set the callback.
        if (quest && OnButtonClick) OnButtonClick(*quest);
    });
    for (int i = 0; i < items.Count(); ++i)
        if (auto* button = items[i]->Get<engine::Button>()) BindTap(*button, [this, i] { ShowDetail(i); });
}

engine::Color QuestNode::GetColor(State state) {
    switch (state) {
        case State::Lock:
            return ColorExtensions::ToColorFromHtmlString("#068ff9");
        case State::Open:
        case State::Clear:
        case State::Rechallengable:
            return ColorExtensions::ToColorFromHtmlString("#f9ce06");
    }
    // Reached only by a value outside the four states above.
    return engine::Color::White();
}

void QuestNode::Setup(const DungeonQuestMst& shown, int index) {
    quest = &shown;
    const State state = shown.GetState();
    const bool isLocked = state == State::Lock, isClear = state == State::Clear;
    // A quest in state Clear can't be entered again, while a Rechallengable one can. The latter is
    // therefore drawn like an open quest, with its number and a live button, but with the clear
    // icon and without its items.
    const bool canBePlayed = state == State::Open || state == State::Rechallengable;

    stamina->SetText(std::to_string(shown.Stamina));
    power->SetText(std::to_string(shown.Power));
    stageName->SetText(Localize(isClear ? "map_text_33" : shown.Name));
    for (const auto& effect : effects) effect->SetMaterialColor(GetColor(state));

    stageIndex->SetText(std::to_string(index + 1));
    starIcon->SetActive(isClear);
    lockIcon->SetActive(isLocked);
    stageIndex->GetObject().SetActive(canBePlayed);
    currentImage->SetActive(canBePlayed);
    stateBase->SetActive(!isClear);
    clearBase->SetActive(isClear);
    clearIcon->SetActive(state == State::Rechallengable);

    const bool hasItems = isLocked || state == State::Open;
    for (int i = 0; i < items.Count(); ++i) {
        // An item has to lie within the quest's display limit and within its list. With an
        // ItemShowMax of 3 and two items, cells 0 and 1 are filled, and the others are handed an
        // empty PackObj.
        const bool isShown = hasItems && i < shown.ItemShowMax && i < std::ssize(shown.items);
        SetItem(*items[i], isShown ? shown.items[static_cast<size_t>(i)] : PackObj());
    }
    // The line joins a row to the one above it, so the first row has none.
    line->GetObject().SetActive(index > 0);
    line->SetColor(isLocked ? engine::Color{0.5f, 0.5f, 0.5f, 1} : engine::Color::White());
    btn->SetInteractable(canBePlayed);
    SetupScore();
}

void QuestNode::SetItem(engine::Object& cell, const PackObj& reward) {
    // Sets the visibility both ways, because a recycled cell may still be in the state that an
    // earlier quest left.
    cell.SetActive(reward.Type >= 1);
    if (reward.Type < 1) return;
    const bool isTrainer = PackObjHelper::IsTrainer(reward);
    Need(cell, "Item").SetActive(!isTrainer);
    Need(cell, "Trainer").SetActive(isTrainer);
    Need<engine::Image>(cell, isTrainer ? "Trainer" : "Item")
        .SetSprite(isTrainer ? engine::Assets::Load<engine::Sprite>(TrainerIcon(reward))
                             : PackObjHelper::Icon(reward.Type, reward.Id, PackObjHelper::IconType::Small));
    cell.GetBelow<engine::Text>()->SetText("×" + CommonFunc::GetResourceNumFormat(reward.Num));
}

// Reads `quest` without a test, so Setup has to store it before this call.
void QuestNode::SetupScore() {
    const DungeonAreaMst* area = quest->AreaMst();
    const bool hasScore = area && area->Rechallengable();
    scoreGroup->SetActive(hasScore);
    if (!hasScore) return;
    Score->SetText(std::to_string(quest->StageScore));
    // The icon arrives through a callback. An empty sprite leaves the present image in place.
    area->ScoreIcon(Guard([this](const engine::SpriteRef& sprite) {
        if (sprite) ScoreIcon->SetSprite(sprite);
    }));
}

void QuestNode::ShowDetail(int cell) const {
    // The layout may have more cells than the quest has items, and such a cell has nothing to
    // show.
    if (!quest || cell >= std::ssize(quest->items)) return;
    const PackObj& reward = quest->items[static_cast<size_t>(cell)];
    PackObjHelper::ShowInfoDialog(reward.Type, reward.Id, {}, false);
}

// --- The list --------------------------------------------------------------------------------------------

void DungeonQuestView::OnStart() {
    SetRows(*questPrefab, [this](QuestNode& row, int index) {
        row.GetObject().SetName(engine::Format("Quest{0}", index + 1));
        row.Setup(*quests[index], index);
        row.OnButtonClick = [](const DungeonQuestMst& quest) { PageTop::Open(quest); };
    });
}

void DungeonQuestView::OnRefresh() { RecycleScrollerExtension::RefreshList(*_scroller); }

// Waits for the next frame: if the list has to reload, it has done so by then.
void DungeonQuestView::JumpToDataIndex(int index) {
    StartRoutine([this, index]() -> engine::Routine {
        co_await engine::NextFrame();
        _scroller->JumpToDataIndex(index);
    });
}

}  // namespace game::EventDungeon
