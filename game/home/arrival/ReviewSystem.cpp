/*
 * Decides when to ask the player for his opinion and keeps the outcome in the device's settings.
 * IsNeedPopup turns the noted moments into one question; afterwards the dialogs report either
 * OnFeedbackFin, which blocks later questions, or RecordOpenFeedkbackTime.
 */
#include "game/home/arrival/ReviewSystem.h"

#include <string>

#include "engine/system/Settings.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/DateTimeUtil.h"
#include "sdk/VobSDK.h"

namespace game {
namespace {

constexpr const char *Finished = "REVIEW_FEEDBACK", *PutOff = "REVIEW_OPEN_FEEDBACK_TIME";

// The makers can switch the question off.
bool IsWanted() {
    const VobAppConfig* config = VobSDK::appConfig();
    const VobServerConfig* server = config ? config->getServerConfig() : nullptr;
    return server && server->loginBox && server->loginBox->StarRate == "1";
}

}  // namespace

bool ReviewSystem::IsNeedPopup() {
    const bool hasMoment = getRan5CharaAt10Gacha || charaEvolution || pvp5WinStreak;
    // The moments are kept when this returns false, so they can still lead to the question once
    // the server's switch is on.
    if (!hasMoment || IsFinFeedback() || !IsWanted()) return false;
    getRan5CharaAt10Gacha = charaEvolution = pvp5WinStreak = false;
    return true;
}

void ReviewSystem::OpenReviewUI() {
    // Stays false when no dialog could be created.
    IsReviewUIOpening = DialogManager::Instance()->CreateDialog(DialogType::ReviewHaveFun) != nullptr;
}

bool ReviewSystem::IsFinFeedback() { return engine::Settings::GetInt(Finished) == 1; }

void ReviewSystem::OnFeedbackFin() {
    IsReviewUIOpening = false;
    engine::Settings::SetInt(Finished, 1);
}

void ReviewSystem::RecordOpenFeedkbackTime() {
    IsReviewUIOpening = false;
    engine::Settings::SetString(PutOff, std::to_string(DateTimeUtil::GetServerTimestamp()));
}

}  // namespace game
