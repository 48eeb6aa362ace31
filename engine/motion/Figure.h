#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/graphics/Graphic.h"
#include "engine/motion/FigureData.h"

namespace engine {

// Shows a jointed figure. 100 pixels make a unit, so on a canvas it wants scale="100". Its alpha is that of
// the whole.
//
//     <Figure name="Chara" figure="Hero" parts="Asset/Chara/Chara_10001/figure" animation="idle"/>
//
// Animations play on numbered tracks; higher ones lie over the lower ones, for what they move. Time runs
// while the figure is active.
class Figure : public Graphic {
public:
    // An animation that plays or waits. References to it read as none when something else has taken its
    // place.
    class Playing : public Entity {
    public:
        const std::string& Name() const;  // empty for a pause
        float Length() const;
        bool IsLooping() const { return loop_; }
        // Seconds since its beginning, growing beyond the end.
        float Time() const { return static_cast<float>(time_); }
        void SetTime(float seconds);
        float Speed() const { return speed_; }
        void SetSpeed(float speed) { speed_ = speed; }

        // At its end; at the end of each pass when it loops.
        Event<Playing&> completed;

    private:
        friend class Figure;
        int PassesUntil(double time) const;
        bool Moves(int part, MotionTrack::Property property) const;

        std::shared_ptr<const FigureData> figure_;
        const FigureData::Animation* animation_ = nullptr;  // none for a pause
        float pause_ = 0, speed_ = 1;
        double time_ = 0;
        int passes_ = 0;  // whose end was reported
        bool loop_ = false;
    };

    Figure();

    // By path. What is missing or damaged is reported, and shows nothing.
    void LoadFigure(std::string_view path);
    void SetFigure(std::shared_ptr<const FigureData> figure);
    const std::shared_ptr<const FigureData>& GetFigure() const { return figure_; }
    void LoadParts(std::string_view atlas);
    void SetParts(std::shared_ptr<const SpriteAtlas> atlas);

    bool Has(std::string_view animation) const { return figure_ && figure_->Find(animation); }
    float Length(std::string_view animation) const;  // seconds; 0 for one that it lacks

    // Replaces what plays and waits on the track. If the figure lacks the animation, it returns none, with a
    // log line, and nothing changes.
    Ref<Playing> Play(std::string_view animation, bool loop = false, int track = 0);
    // Plays an animation after those that play and wait on the track: `delay` seconds after their end, or
    // before it when negative. A loop ends with its present pass.
    Ref<Playing> Queue(std::string_view animation, bool loop = false, float delay = 0, int track = 0);
    // The same with a pause: the track gives way to the lower ones in `mix` seconds.
    void QueuePause(float mix, float delay = 0, int track = 0);
    Ref<Playing> Current(int track = 0) const;
    void Clear(int track);  // at once
    void Clear();           // all tracks: it returns to its original pose

    // Of all tracks, at the end of each pass.
    Event<Playing&> completed;

    float Speed() const { return speed_; }
    void SetSpeed(float speed) { speed_ = speed; }  // of everything; 0 freezes it

    // Fills its shape with a colour: not at all at phase 0, completely at 1.
    void SetFill(Color color, float phase);

    // The box around its parts in their present pose, in the object's own units.
    Rect Bounds() const;
    bool Covers(Vec2 world) const override;

    void SetFirstAnimation(const std::string& name) { firstAnimation_ = name; }  // loops from the start
    void Start() override;
    void Animate() override;

protected:
    void Build(Mesh& mesh) override;

private:
    struct Waiting {
        std::unique_ptr<Playing> playing;
        float delay, mix;
        std::optional<double> start;  // for the first one: when it starts, in the time of the one before it
    };
    struct Track {
        std::unique_ptr<Playing> now, before;  // `before` fades out while `now` fades in
        float mix = 0, mixed = 0;              // seconds
        float idle = 0;                        // seconds without anything
        std::vector<Waiting> waiting;
        uint64_t begunIn = 0;  // frame
    };
    // How a part's present pose differs from the original one.
    struct PartPose {
        Vec2 offset, scale{1, 1};
        float rotation = 0;
        Color color;
        const std::string* sprite = nullptr;
        bool shown = true;
    };

    std::unique_ptr<Playing> Make(std::string_view animation, bool loop) const;
    Track& TrackAt(int track);
    Ref<Playing> Queue(std::unique_ptr<Playing> playing, float delay, float mix, int track);
    void SetStart(Track& track);
    void Begin(Track& track, std::unique_ptr<Playing> playing, float mix);
    void End(std::unique_ptr<Playing>& playing);
    void Move(Track& track, double seconds);
    // Raises `completed` for every pass that has ended. False when a listener has replaced what plays on the
    // track, or has destroyed the figure.
    bool ReportPasses(const Track& track, Playing& playing);

    void FindSprites();
    void Pose();
    void Apply(const Playing& playing, float weight, const Playing* over);
    const Sprite* SpriteOf(size_t part) const;
    void Corners(size_t part, const Sprite& sprite, Vec2 (&corners)[4]) const;

    std::shared_ptr<const FigureData> figure_;
    std::shared_ptr<const SpriteAtlas> atlas_;
    std::vector<SpriteRef> sprites_;  // of the parts; none for one that isn't in the atlas
    std::string firstAnimation_;
    float speed_ = 1;

    std::vector<std::unique_ptr<Track>> tracks_;
    std::vector<std::unique_ptr<Playing>> ended_;  // a listener that is being called may still use them
    std::vector<PartPose> poses_;                  // of the whole figure, then of each part
    std::vector<Affine> places_;                   // of the same, in pixels
    std::vector<Ref<Object>> points_;
};

}  // namespace engine
