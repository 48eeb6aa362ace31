/*
 * Shows one rank of a research branch as a node with name, icon, padlock and glow, and passes taps
 * on to an action. Set has to come first, as it stores the name and the first action; SetFinish
 * and SetCurrent then adjust what it left.
 */
#include "game/town/dialogs/ResearchNode.h"

#include <charconv>
#include <utility>

#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"

namespace game {
namespace {

constexpr engine::Color Finished{1, 0.92156863f, 0.015686275f, 1};

}  // namespace

ResearchNode* ResearchNode::Create(engine::Object* parent) {
    return GameObjectUtil::CreatePrefab<ResearchNode>("Building/Dialog/ResearchNode", parent);
}

void ResearchNode::Set(Msg::AcademyResearchType branch, int32_t rank, std::string_view nameId,
                       const std::string& iconPath, NodeAction onTap) {
    Rank = rank;
    _nameText->SetTextId(nameId);
    action = std::move(onTap);
    // Reads `action` at the time of the tap, so SetFinish can swap it without binding the button
    // again.
    BindTap(*_button, [this, branch] {
        if (action) action(branch, Rank);
    });
    // Name and tap are set by now, so a locked node still reacts to taps.
    if (iconPath.empty() || IsLock) return;
    _lock->SetActive(false);
    _hexagonFrame->SetActive(branch == Msg::CampResearch);
    _effect->GetObject().SetActive(branch == Msg::CampResearch);
    _glow->SetActive(false);
    _yellowGlow->SetActive(false);
    LoadIcon(iconPath, branch == Msg::FactoryResearch);
}

void ResearchNode::LoadIcon(const std::string& path, bool isItem) {
    if (!isItem) return _icon.Load(&AssetManager::AsyncLoadSprite, path);
    // "205" gives 205; text that doesn't start with a number leaves 0.
    int32_t id = 0;
    std::from_chars(path.data(), path.data() + path.size(), id);
    _icon.Load(&AssetManager::AsyncLoadItemIcon, id, Msg::BattleItem);
}

void ResearchNode::SetFinish(bool isFinished, NodeAction onTap) {
    if (!isFinished) return;
    _effect->SetColor(Finished);
    _glow->SetActive(false);
    _yellowGlow->SetActive(true);
    _progressionText->SetActive(false);
    action = std::move(onTap);
}

void ResearchNode::SetCurrent() {
    if (IsLock) return;
    _glow->SetActive(true);
    _yellowGlow->SetActive(false);
}

}  // namespace game
