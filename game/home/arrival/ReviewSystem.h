#pragma once

#include "framework/util/Singleton.h"

namespace game {

// After a great moment the player is asked, when he comes home next, whether he likes the game. Once he has
// rated it, or has been to the store, he isn't asked again on this device.
class ReviewSystem : public Singleton<ReviewSystem> {
public:
    bool IsReviewUIOpening = false;  // from the question to the last of its dialogs

    // --- Great moments ---
    void OnGetRank5CharaAt10Gacha() { getRan5CharaAt10Gacha = true; }
    void OnCharaAscensionUp() { charaEvolution = true; }
    void OnPvp5WinStreak() { pvp5WinStreak = true; }

    bool IsNeedPopup();  // whether to ask now; if so, also forgets the moments
    void OpenReviewUI();

    static bool IsFinFeedback();
    void OnFeedbackFin();
    void RecordOpenFeedkbackTime();  // called when the player has postponed the question

private:
    bool getRan5CharaAt10Gacha = false, charaEvolution = false, pvp5WinStreak = false;
};

}  // namespace game
