#pragma once

#include <cstdint>
#include <string>

namespace engine {
class Image;
class Object;
class Text;
}  // namespace engine

namespace game {

struct TitanQuestData;

// What the screens that show a titan have in common.
struct TitanView {
    // Shows "12000/100000", and makes the bar as wide as that part of `fullWidth`.
    static void ShowHp(engine::Text& text, engine::Object& bar, float fullWidth, int32_t left, int32_t max);
    // The titan's level as copies of the child "Star"; its attribute as a small sign and the panel's colour.
    static void ShowKind(const TitanQuestData& titan, engine::Text& name, engine::Image& attribute,
                         engine::Image& panel, engine::Object& stars);
    // Creates the titan's figure below `parent`. Returns nullptr when its layout is missing.
    static engine::Object* MakeFigure(int32_t titanId, engine::Object& parent);

    // Shows a message. With `leadsToTown`, its OK button leads back to the town.
    static void Tell(std::string_view textId, bool leadsToTown);
};

}  // namespace game
