#pragma once

#include "engine/controls/Toggle.h"
#include "engine/system/Http.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/CustomButton.h"
#include "game/social/chat/ChatPlayerMsgListView.h"

namespace game {

// Reports a line of the global chat to the game's makers. The player ticks the reasons.
class DialogChatReport : public DialogBehaviour {
public:
    void SetData(SocialComponent::ChatLine line);
    void Init() override;

    struct Complaint {
        std::string GameId;
        int64_t VobId;
        std::string Nickname;
        int64_t TargetVobId;
        std::string TargetNickname, Content;
        int64_t Timestamp;

        engine::Http::Fields Form() const;  // with a checksum for the service
    };

private:
    void ShowCanReport();
    std::string Reasons() const;  // each is followed by "&&"
    engine::Routine Report();

    engine::Field<ChatPlayerMsgListView> _playerView{this, "_playerView"};
    engine::Fields<engine::Toggle> _checkList{this, "_checkList"};
    engine::Field<CustomButton> _btnCancel{this, "_btnCancel"}, _btnReport{this, "_btnReport"};
    SocialComponent::ChatLine _data;
    bool _isSending = false;
};

}  // namespace game
