#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/masterdata/MstRows.h"
#include "engine/base/Math.h"
#include "framework/util/DateTime.h"
#include "framework/util/ThreadSingleton.h"

namespace Msg {
class EventGacha;
}

namespace game {

struct GachaMstData : MstRow {
    static constexpr int32_t RedrawType = 5;  // the player may draw again, and take or leave what came

    GachaMstData();

    int32_t Id = Int("n_id");
    int32_t Type = Int("n_type");
    int32_t RedrawNum = Int("n_redraw_num");
    int32_t MaxPurchaseNum = Int("n_max_purchase_count");  // below 0: as often as one likes
    int32_t FreeGachaNum = Int("n_free_gacha");            // from 1 on: one a day is free

    // What one draw and ten of them cost: gems, or coins (general items), or friend points.
    int32_t GemNum1 = Int("n_gem1");
    int32_t GemNum2 = Int("n_gem2");
    int32_t GachaCoinId = Int("n_token_id");
    int32_t GachaCoinNum = Int("n_token_num");
    int32_t GachaCoinNum2 = Int("n_token2_num");
    int32_t FriendPoint = Int("n_friend_point");

    std::string NameId = Text("s_name_id");
    std::string BannerTexture = Text("s_banner");
    std::string BannerTitleTexture = Text("s_banner_title");
    std::string BottonText = Text("s_botton_text");
    int32_t UiX = Int("n_ui_x");
    int32_t UiY = Int("n_ui_y");
    int32_t NameUiY = Int("n_name_ui_y");
    std::string InfoLink = Text("s_info_link");  // the page with the odds

    // The pop-up that tells of it. It shows one of the characters.
    std::string PopTitle = Text("s_title_text");
    std::vector<int32_t> PopCharaId;
    engine::Vec3 PopupCharaPos{static_cast<float>(Int("n_popup_character_x")),
                               static_cast<float>(Int("n_popup_character_y")), 0};
    bool PopupCharaFlip = Flag("n_popup_character_flip");
    int32_t PopDecoId = Int("n_popup_frame");
    std::string PopupDecoBackgroundColor = Text("s_popup_frame_color");
};

// The gachas, and which of those that the server announces are open to the present player.
class GachaMstDataManager : public ThreadSingleton<GachaMstDataManager> {
public:
    GachaMstDataManager();
    ~GachaMstDataManager();

    bool SetupFromMstData();
    void Clear() { GachaMstList.Clear(); }

    MstList<GachaMstData> GachaMstList{"gacha_config"};
    int32_t FreeGachaResetTime = 0;  // 1530 is half past 3 in the afternoon, five hours west of Greenwich
    int32_t TutorialTrainCard = 0;   // the character that the tutorial trains

    const GachaMstData* GetGachaMst(int32_t gachaId) const { return GachaMstList.Find(gachaId); }
    bool IsValid(const Msg::EventGacha& event) const;
    // Those with a free draw first, then by the server's order.
    std::vector<int32_t> GetValidEventGachaId() const;
    // Those that can be drawn again.
    std::vector<int32_t> GetValidEventGachaRedrawId() const;
    // When free draws come back today, by the device's clock.
    DateTime GetGachaResetTime() const;
};

}  // namespace game
