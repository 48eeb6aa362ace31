/*
 * Asks about an ended boost at once when the situation allows it, and otherwise queues its type in
 * order of arrival. AskNext handles at most one waiting type per call, so emptying the queue takes
 * repeated calls. During boot or title, both methods drop whatever is waiting.
 */
#include "game/home/EndedBoosts.h"

#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/FixedTable.h"
#include "framework/util/GameEvent.h"

namespace game {

namespace {

bool MayAsk() {
    const TransitionManager& transition = *TransitionManager::Instance();
    return transition.CurrentSceneName() != TransitionManager::ZIBU_SCENE && !transition.IsBusy() &&
           !transition.IsShopOrStoryLoaded() && GameHooks::Get().IsTutorialFinished();
}

// "Experience", of the item "Experience・1 hour".
std::string NameOf(int32_t boostType) {
    constexpr FixedTable<int32_t, const char*, 4> Items{{
        {1, "ITEM_GENERAL_10"},
        {2, "ITEM_GENERAL_16"},
        {3, "ITEM_GENERAL_22"},
        {4, "ITEM_GENERAL_28"},
    }};
    const char* const* textId = Items.Find(boostType);
    const std::string name = textId ? Localize(*textId) : "";
    // Without the separator, find gives npos and the whole name is kept. An unknown type gives an
    // empty name.
    return name.substr(0, name.find("・"));
}

void ShowBoostItems() {
    const auto show = [] { GameEvent::Trigger(GameEventType::SHOW_GENERAL_ITEM_PAGE); };
    TransitionManager& transition = *TransitionManager::Instance();
    // In the item scene the event can be sent directly; from elsewhere it is handed to the scene
    // change as a callback.
    if (transition.CurrentSceneName() == TransitionManager::ITEM_SCENE) return show();
    transition.ChangeScene(TransitionManager::ITEM_SCENE, {}, show, 0.3f, false, 0);
}

}  // namespace

void EndedBoosts::Add(int32_t boostType) {
    // The new type is dropped together with the waiting ones.
    if (TransitionManager::Instance()->IsInBootOrTitle()) return waiting_.clear();
    if (MayAsk()) return Ask(boostType);
    // Equal types aren't merged: each gets its own question.
    waiting_.push_back(boostType);
}

void EndedBoosts::AskNext() {
    if (waiting_.empty()) return;
    if (TransitionManager::Instance()->IsInBootOrTitle()) return waiting_.clear();
    if (!MayAsk()) return;
    const int32_t boostType = waiting_.front();
    waiting_.erase(waiting_.begin());
    Ask(boostType);
}

void EndedBoosts::Ask(int32_t boostType) {
    AskYesNo("VIPSystem_text_07", Localize("VIPSystem_text_08", NameOf(boostType)), {.yes = "home_text_16"},
             ShowBoostItems);
}

}  // namespace game
