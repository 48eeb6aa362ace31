#pragma once

#include <memory>

#include "engine/graphics/Graphic.h"
#include "engine/render/Texture.h"

namespace engine {

// A texture as it is: what a camera has drawn, or a pattern whose rectangle moves across it.
class RawImage : public Graphic {
public:
    void SetTexture(std::shared_ptr<const Texture> texture);

    // The shown part of the texture, 0 … 1 from its lower left. Beyond its edges it repeats.
    Rect Part() const { return part_; }
    void SetPart(Rect part);

    float PreferredWidth() const override;
    float PreferredHeight() const override;

protected:
    void Build(Mesh& mesh) override;

private:
    std::shared_ptr<const Texture> texture_;
    Rect part_{0, 0, 1, 1};
};

}  // namespace engine
