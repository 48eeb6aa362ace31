#include "tools/content/Layouts.h"

#include <pugixml.hpp>

#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {

void MakeLayouts(Workshop& workshop) {
    const auto folder = workshop.sources / "layouts";
    for (const auto& file : FindSources(folder, ".xml")) {
        const std::string xml = ReadSource(file);
        pugi::xml_document document;
        const pugi::xml_parse_result parsed = document.load_string(xml.c_str());
        if (!parsed)
            throw Mistake(file, RowOf(xml, static_cast<size_t>(parsed.offset)), parsed.description());
        workshop.AddAsset(file.lexically_relative(folder).replace_extension().string(), ".xml", xml);
    }
}

}  // namespace content
