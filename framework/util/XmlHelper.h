#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "engine/base/Format.h"
#include "engine/base/FromText.h"

namespace game {

struct XmlHelper {
    // Does nothing without a node or a name.
    template <class T>
    static void WriteAttr(pugi::xml_node node, const std::string& name, const T& value) {
        if (node && !name.empty())
            node.append_attribute(name.c_str()).set_value(engine::Format("{0}", value).c_str());
    }
    // `otherwise` when there is no such attribute, or when it can't be read as a T.
    template <class T>
    static T ReadAttr(pugi::xml_node node, const std::string& name, T otherwise) {
        const pugi::xml_attribute attribute = node.attribute(name.c_str());
        if (attribute) engine::FromText(std::string_view(attribute.value()), otherwise);
        return otherwise;
    }
};

}  // namespace game
