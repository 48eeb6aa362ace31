#pragma once

#include "data/playerdata/SocialComponent.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "framework/widget/CustomButton.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// A row with a player's message, in the global chat or in the guild's chat.
class ChatPlayerMsgListView : public engine::ListCell {
public:
    engine::Event<ChatPlayerMsgListView&> OnPlayerMenu;  // somebody else's line of the global chat was tapped

    void SetChatData(SocialComponent::ChatLine line);
    // Posts of the guild's leader have a frame of their own.
    void SetPostData(int32_t postId, int64_t leaderVobId);

    const SocialComponent::ChatLine& ChatData() const { return _chatData; }
    const engine::Object& BtnPlayerMenu() const { return _btn->GetObject(); }

    // The height of a cell for that line or post. Puts the text into this cell to measure it.
    float CalcChatHeight(const SocialComponent::ChatLine& line);
    float CalcPostHeight(int32_t postId);

    void Awake() override;

private:
    using Text = engine::Field<engine::Text>;
    struct Message {
        int64_t VobId, IconData, Time;
        bool IsVip;
        std::string Name, Text;
    };
    void Show(const Message& message);
    void SetMessage(const std::string& text);
    float HeightOf(const std::string& text);
    void OnTranslate();

    engine::Field<SocialAvatarIcon> _iconPlayer{this, "_iconPlayer"};
    engine::Field<engine::Object> _headerTr{this, "_headerTr"};
    engine::Field<engine::Button> _btn{this, "_btn"}, _btnTranslate{this, "_btnTranslate", engine::Optional};
    engine::Field<engine::Image> _messageBg{this, "_messageBg"};
    Text _name{this, "_name"}, _message{this, "_message"}, _time{this, "_time"}, _playerId{this, "_playerId"};

    SocialComponent::ChatLine _chatData;  // nullptr for a post of the guild
    int32_t _postId = 0;
};

}  // namespace game
