#pragma once

namespace engine::detail {

// What a tween changes. Only the engine's own sources look in here.
class Track {
public:
    virtual ~Track() = default;
    // Remembers where the value is; called once, when the tween begins.
    virtual void ReadStart() = 0;
    // Puts the value where it is after a part of the way: 0 is the start, 1 the end. Some eases go beyond.
    virtual void Apply(float part) = 0;
};

}  // namespace engine::detail
