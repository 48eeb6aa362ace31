#include "tools/content/Data.h"

#include <nlohmann/json.hpp>

#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {

void MakeData(Workshop& workshop) {
    const auto folder = workshop.sources / "data";
    for (const char* extension : {".json", ".txt"}) {
        for (const auto& file : FindSources(folder, extension)) {
            const std::string text = ReadSource(file);
            try {
                if (extension == std::string(".json")) (void)nlohmann::json::parse(text);
            } catch (const nlohmann::json::parse_error& error) {
                throw Mistake(file, RowOf(text, error.byte), error.what());
            }
            workshop.AddAsset(file.lexically_relative(folder).replace_extension().string(), extension, text);
        }
    }
    const auto pages = workshop.sources / "pages";
    for (const char* extension : {".html", ".css", ".js"})
        for (const auto& file : FindSources(pages, extension))
            workshop.server.Write(file.lexically_relative(pages).string(), ReadSource(file));
}

}  // namespace content
