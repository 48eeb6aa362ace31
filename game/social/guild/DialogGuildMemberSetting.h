#pragma once

#include "data/protocol/schema/GameData.pb.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "framework/dialog/ClosableDialog.h"

namespace game {

// Gives another member of the player's guild a new rank, or hands him the guild.
class DialogGuildMemberSetting : public ClosableDialog {
public:
    static void Open(const Msg::GuildMemberInfo& appointer, const Msg::GuildMemberInfo& appointee);
    // The rank that is marked when the dialog opens: the lowest one that the appointee doesn't have yet, and
    // that the appointer can give without giving up his own.
    static int32_t FirstChoice(int32_t appointer, int32_t appointee);

    void Init() override;

private:
    void SetData(const Msg::GuildMemberInfo& appointer, const Msg::GuildMemberInfo& appointee);
    int32_t Chosen() const;
    void Change();

    engine::Fields<engine::Toggle> _roleTypeList{this, "_roleTypeList"};  // from the lowest rank on
    engine::Field<engine::Button> _btnChange{this, "_btnChange"};

    Msg::GuildMemberInfo _appointeeMemberInfo;
};

}  // namespace game
