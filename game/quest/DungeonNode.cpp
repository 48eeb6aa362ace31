#include "game/quest/DungeonNode.h"

#include "data/playerdata/QuestComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/ColorExtensions.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"

namespace game::EventDungeon {

using engine::Format;

void DungeonNode::Awake() {
    BindDelayedTap(*btn, UiSound::Play_ui_select_b, [this] { OnSelect(); });
}

void DungeonNode::Setup(std::shared_ptr<const IDungeonInfo> dungeonInfo, const DungeonAreaMst& area) {
    info = std::move(dungeonInfo);
    dungeon = &area;
    dungeonName->SetText(Localize(area.Name));
    Rarity->SetText(RarityText(area));
    RarityBase->SetActive(true);
    ShowIcon();
    for (const auto& effect : effects) effect->SetMaterialColor(RarityColor(area));
    newIcon->SetActive(IsNew());
    if (area.HasDifficulty()) MakeDifficulties();
    TimeLeft->SetText(info->LeftTimeText());
}

void DungeonNode::Update() {
    if (info) TimeLeft->SetText(info->LeftTimeText());
}

const std::vector<const DungeonQuestMst*>& DungeonNode::Quests(DungeonDifficulty difficulty) const {
    static const std::vector<const DungeonQuestMst*> none;
    const auto found = dungeon->QuestsMap.find(difficulty);
    return found == dungeon->QuestsMap.end() ? none : found->second;
}

// --- How it looks ----------------------------------------------------------------------------------------

void DungeonNode::ShowIcon() {
    engine::Place& place = icon->GetObject().place;
    place.SetScale(dungeon->IconScale);
    place.SetLocalPosition({dungeon->IconOffsetX, dungeon->IconOffsetY});
    icon->SetSprite(nullptr);  // an image that never had a sprite is a white box
    AssetManager::Instance()->LoadDungeonIcon(
        dungeon->Icon, Guard([this](const AssetManager::DungeonIcon& loaded) {
            if (const auto* sprite = std::get_if<engine::SpriteRef>(&loaded)) {
                if (!*sprite) return;
                icon->SetSprite(*sprite);
                return icon->SetNativeSize();
            }
            const auto& figure = std::get<AssetManager::TemplateRef>(loaded);
            engine::Object* made = figure ? figure->Instantiate(&icon->GetObject()) : nullptr;
            if (!made) return;
            made->place.SetScale(1);
            made->place.SetLocalPosition({});
            made->SetLayer(icon->GetObject().Layer(), true);
            // The icon's background is shown by bgEffect, behind everything else of the dungeon.
            engine::Object* ground = made->FindChild("BG");
            if (const auto* picture = ground ? ground->Get<engine::Image>() : nullptr) {
                bgEffect->GetObject().SetActive(true);
                bgEffect->SetSprite(picture->GetSprite());
                bgEffect->SetColor(picture->GetColor());
                bgEffect->SetNativeSize();
                ground->SetActive(false);
            }
            icon->SetEnabled(false);
        }));
}

std::string DungeonNode::RarityText(const DungeonAreaMst& area) {
    constexpr const char* texts[] = {"map_text_15", "map_text_16", "map_text_17", "map_text_19"};
    return area.Rarity >= 1 && area.Rarity <= std::ssize(texts) ? Localize(texts[area.Rarity - 1])
                                                                : std::string();
}

engine::Color DungeonNode::RarityColor(const DungeonAreaMst& area) {
    if (!area.ThemeColor.empty()) return ColorExtensions::ToColorFromHtmlString(area.ThemeColor);
    const int32_t text = area.Rarity >= 2 && area.Rarity <= 4 ? 20 + area.Rarity : 21;
    return ColorExtensions::ToColorFromHtmlString(Localize(Format("map_text_{0}", text)));
}

bool DungeonNode::IsNew() const {
    const Player* player = PlayerManager::Player();
    if (!player) return false;
    if (dungeon->QuestType == Msg::QuestType_DailyDungeon)
        return !UnlessDeleted(player->QuestAttr->DailyDungeonRecordList.GetData(dungeon->Id));
    if (dungeon->QuestsMap.empty()) return false;
    const auto lowest = static_cast<int32_t>(dungeon->QuestsMap.begin()->first);
    return !UnlessDeleted(player->QuestAttr->GetEventDungeonRecord(dungeon->Id, lowest));
}

// --- Difficulties ----------------------------------------------------------------------------------------

void DungeonNode::MakeDifficulties() {
    engine::Object& original = Difficulty->GetObject();
    bool isOpen = true;
    for (const auto& [difficulty, quests] : dungeon->QuestsMap) {
        engine::Object* made = engine::Layout::Clone(
            original, original.Parent(), Format("Difficulty{0}", static_cast<int32_t>(difficulty)));
        auto* button = made ? made->Get<CustomButton>() : nullptr;
        if (!button) continue;
        made->SetActive(true);
        BindTap(*button, UiSound::None, [this, difficulty] {
            if (OnButtonClick) OnButtonClick(*this, difficulty);
        });
        button->SetInteractable(isOpen);
        engine::Object* lock = made->FindChild("Lock");
        lock->SetActive(!isOpen);
        BindTap(*lock->Get<engine::Button>(), [this, difficulty] { OnClickLock(difficulty); });
        auto* label = made->GetBelow<engine::Text>();
        label->SetText(DungeonMstDataManager::GetDungeonDifficultyText(difficulty));
        if (dungeon->DifficultyLock != 1) continue;
        // Each difficulty opens when the one before it has been cleared, and is over when it has been cleared
        // itself.
        isOpen = !quests.empty() && quests.back()->GetState() == DungeonQuestMst::State::Clear;
        if (!isOpen) continue;
        button->SetInteractable(false);
        label->SetText(Localize("map_text_31"));
    }
}

void DungeonNode::ShowDifficulty(bool isShown) {
    fading_.Kill();
    fading_ = engine::Tweens::Fade(*Difficultys, isShown ? 1.f : 0.f, 0.15f);
    Difficultys->SetBlocksTouches(isShown);
    RarityBase->SetActive(!isShown);
}

void DungeonNode::OnClickLock(DungeonDifficulty difficulty) const {
    const auto locked = dungeon->QuestsMap.find(difficulty);
    if (locked == dungeon->QuestsMap.begin() || locked == dungeon->QuestsMap.end()) return;
    const std::string before = DungeonMstDataManager::GetDungeonDifficultyText(std::prev(locked)->first);
    ShowMessage(Localize("Dungeon_unlock_01", before));
}

void DungeonNode::OnSelect() {
    // A drag of the map that began here has cleared the selection.
    const engine::Object* selected = engine::EventSystem::Selected();
    if (!selected || !selected->IsBelow(GetObject()) || dungeon->QuestsMap.empty()) return;
    if (dungeon->HasDifficulty()) return ShowDifficulty(true);
    if (OnButtonClick) OnButtonClick(*this, dungeon->QuestsMap.begin()->first);
}

}  // namespace game::EventDungeon
