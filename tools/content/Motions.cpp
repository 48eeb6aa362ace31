/*
 * Hands the motion sources to the build as assets with their text unchanged, after a trial parse
 * of each has shown that the engine can read it.
 */
#include "tools/content/Motions.h"

#include "engine/assets/AssetFile.h"
#include "engine/base/TextLines.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Film.h"
#include "engine/motion/Motion.h"
#include "engine/motion/Particles.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

template <class T>
void Make(BuildContext& context) {
    const engine::AssetType& type = engine::AssetTypeOf<T>();
    const auto folder = context.sources / "motion";
    for (const auto& file : FindSources(folder, type.extensions[0])) {
        const std::string text = ReadSource(file);
        try {
            (void)T::Parse(text);
        } catch (const engine::TextError& error) {
            // The parse error carries a row but no file, so the two are joined here.
            throw Mistake(file, error.line, error.problem);
        }
        // A source hero/walk below motion/ keeps its subfolder in the asset's path, while its
        // extension goes in separately.
        const std::string path = file.lexically_relative(folder).replace_extension().string();
        context.AddAsset(type.folder + path, type.extensions[0], text);
    }
}

}  // namespace

void MakeMotions(BuildContext& context) {
    Make<engine::Motion>(context);
    Make<engine::Emitter>(context);
    Make<engine::FigureData>(context);
    Make<engine::Film>(context);
}

}  // namespace content
