/*
 * Offers the ranks that one guild member may give another and sends the change once the player
 * agrees. SetData() shows and marks the toggles, Chosen() turns the marked one back into a rank,
 * and Change() picks the request for it. Toggle i stands for rank i + 1 in both directions, so the
 * order of _roleTypeList must match the rank values.
 */
#include "game/social/guild/DialogGuildMemberSetting.h"

#include "data/protocol/schema/SocialFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/GameEvent.h"
#include "framework/widget/ButtonExtension.h"
#include "game/avatar/SocialDefine.h"
#include "game/social/guild/GuildRequest.h"

namespace game {

void DialogGuildMemberSetting::Open(const Msg::GuildMemberInfo& appointer,
                                    const Msg::GuildMemberInfo& appointee) {
    DialogManager::Instance()->OpenDialog<DialogGuildMemberSetting>(
        DialogType::SocialGuildMemberSetting,
        [&](DialogGuildMemberSetting& dialog) { dialog.SetData(appointer, appointee); });
}

int32_t DialogGuildMemberSetting::FirstChoice(int32_t appointer, int32_t appointee) {
    // Only a leader may have his own rank proposed; for others the limit is one below their own.
    // If a SeniorMember appoints a Member, the lowest new rank is SeniorMember, which is above the
    // limit, so the result falls back to Member.
    const int32_t most = appointer == Msg::Leader ? appointer : appointer - 1;
    const int32_t lowest = appointee == Msg::Member ? Msg::SeniorMember : Msg::Member;
    return lowest <= most ? lowest : Msg::Member;
}

void DialogGuildMemberSetting::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnChange, [this] { Change(); });
    // The handlers are empty because the toggles are registered just for their sound. The choice
    // is read later by Chosen().
    for (int i = 0; i < _roleTypeList.Count(); ++i)
        ButtonExtension::OnValueChangedExt(
            *_roleTypeList[i], [](engine::Toggle&) {}, UiSound::Play_ui_select_a);
}

void DialogGuildMemberSetting::SetData(const Msg::GuildMemberInfo& appointer,
                                       const Msg::GuildMemberInfo& appointee) {
    _appointeeMemberInfo = appointee;
    const int32_t chosen = FirstChoice(appointer.member_type(), appointee.member_type());
    for (int i = 0; i < _roleTypeList.Count(); ++i) {
        const int32_t rank = i + 1;
        // The appointer's own rank is offered as well, so a leader also sees Leader, which hands
        // over the guild.
        const bool isOffered = rank != appointee.member_type() && rank <= appointer.member_type();
        _roleTypeList[i]->GetObject().SetActive(isOffered);
        _roleTypeList[i]->SetOnSilently(rank == chosen);
    }
}

int32_t DialogGuildMemberSetting::Chosen() const {
    for (int i = 0; i < _roleTypeList.Count(); ++i)
        if (_roleTypeList[i]->IsOn()) return i + 1;
    return Msg::Member;
}

void DialogGuildMemberSetting::Change() {
    // The rank is fixed before the question is asked, so the question and the request name the
    // same one.
    const int32_t rank = Chosen();
    const auto onDone = [this](const auto&) {
        Close();
        GameEvent::Trigger(GameEventType::GuildStateChanged);
    };
    const auto change = [this, rank, onDone] {
        // Leadership has a request of its own and doesn't go through the change of member type.
        if (rank == Msg::Leader) {
            Msg::TransferGuildMasterReq message;
            message.set_target_vobid(_appointeeMemberInfo.vobid());
            StartRoutine(GuildRequest<Msg::TransferGuildMasterAns>(message, onDone));
        } else {
            Msg::ChangeGuildMemberTypeReq message;
            message.set_target_vobid(_appointeeMemberInfo.vobid());
            message.set_target_new_member_type(rank);
            StartRoutine(GuildRequest<Msg::ChangeGuildMemberTypeAns>(message, onDone));
        }
    };
    const char* name = SocialDefine::GuildMemberTypeNameList[static_cast<Msg::GuildMemberType>(rank)];
    AskWithoutMarkup("Social_guild_text_64",
                     Localize("Social_guild_text_65", _appointeeMemberInfo.name(), Localize(name)),
                     Guard(change));
}

}  // namespace game
