/*
 * Connects the character screens with the rest of the game in two ways. AddCharaClasses registers
 * component classes, and some of their methods, under names given as strings. InstallChara fills
 * function slots in GameHooks and PlayerDataHooks, through which other code reaches popups and the
 * power formula without including these headers. The popup hooks look up the manager at each call
 * and allow for its absence, so they can be installed before it exists.
 */
#include "game/chara/CharaClasses.h"

#include "data/playerdata/PlayerDataHooks.h"
#include "engine/objects/Classes.h"
#include "framework/shared/GameHooks.h"
#include "game/chara/CharaIconView.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PageBaseBg.h"
#include "game/chara/PageTopCharaList.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/chara/PopupManager.h"
#include "game/chara/SceneChara.h"
#include "game/chara/deck/DeckClasses.h"
#include "game/chara/growth/AscensionPage.h"
#include "game/chara/growth/EnhanceCharacterPlayController.h"
#include "game/chara/growth/LevelUpPage.h"

using engine::Classes;

namespace game {

// The string is what counts for the layouts, and it often differs from the C++ name:
// PageLevelUp::PageSelectElement is known as "PageLevelUp". A class can be renamed freely, but a
// changed string must be changed wherever it is used.
void AddCharaClasses() {
    Classes::Add<PopupManager>("PopupManager").Method("OnClickBackground", &PopupManager::OnClickBackground);
    Classes::Add<PopupBloom>("PopupBloom");

    Classes::Add<CharaAscenssion>("CharaAscenssion");
    Classes::Add<CharaIconView>("CharaIconView").Method("OnLongPressEvent", &CharaIconView::OnLongPressEvent);
    Classes::Add<CharaIconView2>("CharaIconView2");
    Classes::Add<CharaIconView3>("CharaIconView3");
    Classes::Add<CharaOperation>("CharaOperation");
    Classes::Add<CharaUIMenuView>("CharaUIMenuView");
    Classes::Add<CharaView>("CharaView");
    Classes::Add<PopupCharaDetail>("PopupCharaDetail").Method("OpenLevelUp", &PopupCharaDetail::OpenLevelUp);

    Classes::Add<SceneChara>("SceneChara").Method("OnLevelUpFinished", &SceneChara::OnLevelUpFinished);
    Classes::Add<PageBaseBg>("PageBaseBg");
    Classes::Add<PageTopCharaList>("PageTopCharaList")
        .Method("TutorialOpenDetail", &PageTopCharaList::TutorialOpenDetail);
    // ElementIconListView and ElementIconView also exist in PageLevelUp, so the strings have to
    // keep the rows and icons of the two screens apart.
    Classes::Add<chara::ElementIconListView, engine::ListCell>("CharaTopRow");
    Classes::Add<chara::ElementIconView, CharaIconView>("CharaTopIcon");

    Classes::Add<PageLevelUp::PageSelectElement>("PageLevelUp")
        .Method("TutorialSelectCard", &PageLevelUp::PageSelectElement::TutorialSelectCard)
        .Method("TutorialLevelUp", &PageLevelUp::PageSelectElement::TutorialLevelUp);
    Classes::Add<PageLevelUp::CharaParamView>("LevelUpValues");
    Classes::Add<PageLevelUp::ElementIconListView, engine::ListCell>("LevelUpRow");
    Classes::Add<PageLevelUp::ElementIconView, CharaIconView>("LevelUpIcon");
    Classes::Add<PageAscension::PageSelectElement>("PageAscension");
    Classes::Add<PageAscension::CharaParamView>("AscensionValues");
    Classes::Add<PageAscension::ElementIconView>("AscensionMaterial");
    Classes::Add<EnhanceCharacterPlayController>("EnhanceCharacterPlayController");
    Classes::Add<EnhanceCharacterDirection>("EnhanceCharacterDirection")
        .Method("OnCardTaken", &EnhanceCharacterDirection::OnCardTaken)
        .Method("OnLight", &EnhanceCharacterDirection::OnLight);
    Classes::Add<EnhanceCharacterResult>("EnhanceCharacterResult");

    AddDeckClasses();
}

void InstallChara() {
    GameHooks& hooks = GameHooks::Get();
    // Without a manager there can be no popup, so the answer is false.
    hooks.IsPopupOpen = [] {
        const auto* popups = PopupManager::Instance();
        return popups && popups->IsOpenPopup();
    };
    hooks.PopupBack = [] {
        if (auto* popups = PopupManager::Instance()) popups->RequestBack();
    };
    hooks.CloseAllPopups = [] {
        if (auto* popups = PopupManager::Instance()) popups->CloseAll();
    };
    // Whoever passes onClose may be waiting for it to go on, so it is called at once when no popup
    // could be opened. Otherwise it is left to the popup.
    hooks.OpenCharaIntroduction = [](int32_t charaMstId, bool isAtMax, bool tellsMax,
                                     std::function<void()> onClose) {
        CharaDisplayParam param(charaMstId);
        // The values have to be raised before the popup opens, as it is given them then. The text
        // about the maximum is a separate choice, made by tellsMax once the popup exists.
        if (isAtMax) param.ConvertToMaxParam();
        auto* popup = PopupCharaDetail::OpenCharaIntroduction(param, onClose);
        if (popup) {
            popup->ShowLevelMaxText(tellsMax);
        } else if (onClose) {
            onClose();
        }
    };
    // Gives the player data the same power formula that the screens use. The last argument is
    // fixed at 0 here.
    PlayerDataHooks::Get().CalcPower = [](const CharaDataShadow& chara, float atk, float def, float hp) {
        return CharaUtility::CalcPower(chara, atk, def, hp, 0);
    };
}

}  // namespace game
