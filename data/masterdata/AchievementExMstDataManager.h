#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "data/masterdata/PackObj.h"
#include "framework/util/ThreadSingleton.h"

namespace Msg {
enum AchievementType : int;
}

namespace game {

class Player;

// Achievements by their type. Each type has tiers, which the player climbs one by one.
class AchievementExMstDataManager : public ThreadSingleton<AchievementExMstDataManager> {
public:
    AchievementExMstDataManager();
    ~AchievementExMstDataManager();

    // A tier.
    struct AchievementInfo : MstRow {
        int32_t ID = RecordId();
        Msg::AchievementType AchievementType{};
        int32_t Step = Int("n_step");
        int64_t Value = Int64("l_value");  // what the player's counter must reach
        std::string Title = Text("s_title");
        std::string Description = Text("s_description");
        std::string Link = Text("s_link");  // where the player can do it
        int32_t PreConditionAchievementID = Int("n_precondiction");
        bool HideAfterCompleted = Int("n_hide_after_completed") > 0;
        int32_t Category = Int("n_category");
        int32_t Rank = Int("n_rank");
        int32_t Priority = Int("n_priority");
        std::string IconID = Text("s_icon_id");
        int32_t ShowId = Int("n_show");  // the order on the home screen; negative: never there
        bool IsTutorial = Int("n_tutorial") > 0;
        bool IsTopAchievement = false;  // the last one of its type
        std::vector<PackObj> RewardList;

        static const AchievementInfo Empty;

        int64_t Key() const { return ID; }
        bool HasLink() const { return !Link.empty(); }
        // Starts its tutorial, or goes where the link leads.
        void JumpExec() const;
    };
    using Tiers = std::vector<const AchievementInfo*>;

    // How far a player is.
    struct CurrentAchievementResult {
        const AchievementInfo* TargetAchievementInfo = &AchievementInfo::Empty;
        int64_t CurrentValue = 0;
        bool IsVisible = true;
        bool IsTakable = false;
        bool IsCompleted = false;
        bool IsTutorialDone = false;
    };

    bool SetupFromMstData();
    void Clear();

    // By type, in the order of their first tiers.
    const std::vector<std::pair<Msg::AchievementType, Tiers>>& AchievememtInfoListSet() const {
        return tiers_;
    }
    int32_t GetCategoryCount() const { return static_cast<int32_t>(_categoryList.size()); }
    int32_t GetCategoryByIndex(int32_t index) const;  // 0 behind the last one

    // The tier that the player works on, or has completed as the last one. None for a type without tiers.
    const AchievementInfo* GetCurrentAchievementInfo(const Player& player, Msg::AchievementType type) const;
    CurrentAchievementResult GetAchievementResult(const Player& player, Msg::AchievementType type) const;

    // --- Of the present player ---
    int32_t GetTakableCount() const;  // rewards that wait
    // The next achievement to show on the home screen; none when all of those are completed.
    std::optional<CurrentAchievementResult> GetQuickAchivement() const;
    std::optional<CurrentAchievementResult> GetRecommentedAchievement(int32_t category) const;

    // --- Steps in a chain of tiers. Areas' stars are chained by preconditions, also across types. ---
    static bool CustomCount(Msg::AchievementType type);  // true for those about an area's stars
    int32_t GetTierCount(Msg::AchievementType type) const;
    int32_t GetStep(int32_t id) const;
    int32_t RootAchievementId(int32_t id) const;

private:
    const Tiers* FindTiers(Msg::AchievementType type) const;
    std::vector<Msg::AchievementType> SortedTypes() const;
    std::vector<const AchievementInfo*> Preconditions(const AchievementInfo* info) const;

    MstList<AchievementInfo> infos_{"achievement_ex"};
    std::vector<std::pair<Msg::AchievementType, Tiers>> tiers_;
    std::vector<int32_t> _categoryList;
};

}  // namespace game
