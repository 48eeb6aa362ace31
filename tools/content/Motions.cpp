#include "tools/content/Motions.h"

#include "engine/AssetFile.h"
#include "engine/Figure.h"
#include "engine/Film.h"
#include "engine/Motion.h"
#include "engine/Particles.h"
#include "engine/TextLines.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

template <class T>
void Make(Workshop& workshop) {
    const engine::AssetType& type = engine::AssetTypeOf<T>();
    const auto folder = workshop.sources / "motion";
    for (const auto& file : FindSources(folder, type.extensions[0])) {
        const std::string text = ReadSource(file);
        try {
            (void)T::Parse(text);
        } catch (const engine::TextError& error) {
            throw Mistake(file, error.line, error.problem);
        }
        const std::string path = file.lexically_relative(folder).replace_extension().string();
        workshop.AddAsset(type.folder + path, type.extensions[0], text);
    }
}

}  // namespace

void MakeMotions(Workshop& workshop) {
    Make<engine::Motion>(workshop);
    Make<engine::Emitter>(workshop);
    Make<engine::FigureData>(workshop);
    Make<engine::Film>(workshop);
}

}  // namespace content
