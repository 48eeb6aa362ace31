/*
 * Fills the widgets that a titan screen hands over, creates the titan's figure and shows messages.
 * The functions are static and keep nothing between calls, so the caller owns the widgets and
 * calls again when a value changes.
 */
#include "game/arena/TitanView.h"

#include <algorithm>

#include "data/masterdata/QuestMstDataManager.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Figure.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/Constants.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"

namespace game {

void TitanView::ShowHp(engine::Text& text, engine::Object& bar, float fullWidth, int32_t left, int32_t max) {
    // The inner std::max keeps the upper bound from falling below 0, as std::clamp needs low <=
    // high.
    left = std::clamp(left, 0, std::max(max, 0));
    text.SetText(engine::Format("{0}/{1}", left, max));
    // A max of 0 would divide by zero, so the bar is then drawn at full width.
    bar.place.SetWidth(max > 0 ? fullWidth * static_cast<float>(left) / static_cast<float>(max) : fullWidth);
}

void TitanView::ShowKind(const TitanQuestData& titan, engine::Text& name, engine::Image& attribute,
                         engine::Image& panel, engine::Object& stars) {
    name.SetText(Localize(titan.NameId));
    attribute.SetSprite(CharaUtility::GetAttributeIcon(titan.Attribute, true));
    attribute.GetObject().SetActive(true);
    const auto color = Constants::ATTR_COLORS.find(static_cast<ZibuAttribute>(titan.Attribute));
    if (color != Constants::ATTR_COLORS.end()) panel.SetColor(color->second);
    while (stars.ChildCount() < titan.Level) engine::Layout::Clone(stars.Child(0), &stars);
    // Surplus stars are hidden, not destroyed: after level 5, a level 3 titan leaves two for later
    // use.
    for (int i = 0; i < stars.ChildCount(); ++i) stars.Child(i).SetActive(i < titan.Level);
    engine::RebuildNow(stars);
}

engine::Object* TitanView::MakeFigure(int32_t titanId, engine::Object& parent) {
    AssetManager* assets = AssetManager::Instance();
    const auto figure = assets ? assets->LoadTitanPreview(titanId) : nullptr;
    return figure ? figure->Instantiate(&parent) : nullptr;
}

void TitanView::Tell(std::string_view textId, bool leadsToTown) {
    // Stays empty when the message leads nowhere.
    std::function<void()> onOk;
    if (leadsToTown)
        onOk = [] { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE); };
    ShowMessage(textId, std::move(onOk));
}

}  // namespace game
