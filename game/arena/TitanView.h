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

// What every screen with a titan shows alike.
struct TitanView {
    // "12000/100000", and the bar of that full width.
    static void ShowHp(engine::Text& text, engine::Object& bar, float fullWidth, int32_t left, int32_t max);
    // Its level as copies of the child "Star", its attribute as a small sign and as the panel's colour.
    static void ShowKind(const TitanQuestData& titan, engine::Text& name, engine::Image& attribute,
                         engine::Image& panel, engine::Object& stars);
    // Its figure, standing still in the result of a raid.
    static engine::Object* MakeFigure(int32_t titanId, engine::Object& parent);

    // A plain notice. With `leadsToTown` its OK leaves the scene.
    static void Tell(std::string_view textId, bool leadsToTown);
};

}  // namespace game
