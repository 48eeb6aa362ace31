#pragma once

#include "engine/graphics/Graphic.h"
#include "engine/objects/Classes.h"

namespace engine {

// Registers a class of drawn things, with the attributes that all of them have.
template <class T>
ClassEntry<T> AddGraphic(std::string name) {
    ClassEntry<T> entry = Classes::Add<T>(std::move(name));
    entry.Attribute("color", &Graphic::SetColor)
        .Attribute("alpha", &Graphic::SetAlpha)
        .Attribute("material", &Graphic::SetMaterial)
        .Attribute("materialColor", &Graphic::SetMaterialColor)
        .Attribute("materialPhase", &Graphic::SetMaterialPhase)
        .Attribute("sorting", &Graphic::SetSorting)
        .Attribute("touch", &Graphic::SetRaycastTarget);
    return entry;
}

}  // namespace engine
