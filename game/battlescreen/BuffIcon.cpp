/*
 * Builds a buff's icon from up to three pictures. The version for a buff first calls the one for a
 * bare picture, which clears what an earlier buff left behind, and then adds colour, arrow and
 * emblem. One icon can thus show one buff after another without Hide in between.
 */
#include "game/battlescreen/BuffIcon.h"

#include "framework/shared/Constants.h"
#include "game/assets/AssetManager.h"

namespace game {
namespace {

constexpr const char* Symbols[]{"symbol_red", "symbol_blue", "symbol_green", "symbol_yellow",
                                "symbol_purple"};

engine::Color ColorOf(int32_t attribute) {
    const auto found = Constants::ATTR_COLORS.find(static_cast<ZibuAttribute>(attribute));
    // Attribute 0 is white even if the table has a colour for it, and so is an attribute the table
    // lacks.
    return attribute == 0 || found == Constants::ATTR_COLORS.end() ? engine::Color::White() : found->second;
}

}  // namespace

void BuffIcon::Show(const engine::SpriteRef& icon) {
    GetObject().SetActive(true);
    if (auto* image = Get<engine::Image>()) {
        image->SetSprite(icon);
        image->SetColor(engine::Color::White());
    }
    _arrow->GetObject().SetActive(false);
    _center->GetObject().SetActive(false);
}

void BuffIcon::Show(const ZibuBuff& buff) {
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return;
    const auto attribute = static_cast<int32_t>(buff.Attribute);
    Show(assets->LoadBuffIcon(buff.Icon));
    if (auto* image = Get<engine::Image>()) image->SetColor(ColorOf(attribute));
    if (buff.Arrow > 0) {
        _arrow->GetObject().SetActive(true);
        _arrow->SetSprite(assets->LoadBuffIcon(buff.Arrow == 1 ? "up_arrow" : "down_arrow"));
    }
    // Symbols starts at attribute 1, so 1 takes symbol_red and 5 takes symbol_purple.
    if (buff.Icon != "normal_attack_damage_defense" || attribute < 1 || attribute > 5) return;
    _center->GetObject().SetActive(true);
    _center->SetSprite(assets->LoadBuffIcon(Symbols[attribute - 1]));
    _center->SetColor(ColorOf(attribute));
}

}  // namespace game
