/*
 * Tests of tweens and sequences, measured in frames. Callbacks made by Tell append their name and
 * frame to `told`, and comparing the whole string checks order and timing together. A large table
 * holds cases that build tweens on the fixture's object and then run for twelve frames; the tests
 * after it look more at the values themselves, such as positions along the way. A frame lasts 1/60
 * s unless a step is given a length of its own, and the expected numbers rest on that.
 */
#include "engine/motion/Tween.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// `told` names each callback with its frame, counted from the one in which the tweens were made.
class TweenTest : public testing::Test {
public:
    Driver driver;
    Object& object = Object::Make("Piece");
    uint64_t begin = Clock::Frame();
    std::string told;

    // Reads `begin` when it is called, not when it is made: "a>" called three frames after `begin`
    // appends "a>3 ", with the space.
    std::function<void()> Tell(std::string what) {
        return [=, this] { told += what + std::to_string(Clock::Frame() - begin) + " "; };
    }
    // A move that takes so many frames.
    Tween Move(std::string name, int frames, float to = 100) {
        // Three frames are 0.05 s. The frame of the start counts as the first one, so such a move
        // tells "a<1 a>3 ".
        return Tweens::MoveX(object, to, frames / 60.f)
            .SetEase(Ease::Linear)
            .OnStart(Tell(name + "<"))
            .OnComplete(Tell(name + ">"));
    }
    float X() const { return object.place.Position().x; }
};

TEST_F(TweenTest, EveryCallbackComesInItsFrame) {
    using Make = std::function<void(TweenTest&)>;
    const struct {
        const char* name;
        Make make;
        const char* told;
    } cases[] = {
        {"one", [](TweenTest& t) { t.Move("a", 3); }, "a<1 a>3 "},
        {"no length", [](TweenTest& t) { t.Move("a", 0); }, "a<1 a>1 "},
        {"delay", [](TweenTest& t) { t.Move("a", 2).SetDelay(3 / 60.f); }, "a<3 a>5 "},
        {"loops", [](TweenTest& t) { t.Move("a", 2).SetLoops(3).OnStepComplete(t.Tell("s")); },
         "a<1 s2 s4 s6 a>6 "},
        {"append", [](TweenTest& t) { Sequence().Append(t.Move("a", 2)).Append(t.Move("b", 3)); },
         "a<1 a>2 b<2 b>5 "},
        {"join",
         [](TweenTest& t) {
             // Join goes by the last part appended, not by the callback in between: b begins with
             // a in frame 1. d goes to the end of the sequence and begins in the same frame in
             // which a ends, 4.
             Sequence()
                 .Append(t.Move("a", 4))
                 .AppendCallback(t.Tell("c"))
                 .Join(t.Move("b", 2))
                 .Append(t.Move("d", 1));
         },
         "a<1 b<1 b>2 a>4 c4 d<4 d>5 "},
        {"join an interval",
         [](TweenTest& t) {
             Sequence().AppendInterval(3 / 60.f).Join(t.Move("a", 1)).OnComplete(t.Tell("e"));
         },
         "a<1 a>1 e3 "},
        {"empty", [](TweenTest& t) { Sequence().OnComplete(t.Tell("e")); }, "e1 "},
        {"nested",
         [](TweenTest& t) {
             // The interval is used up at the end of frame 1, where a begins; its two frames end
             // in frame 3. What ends together is told from the inside out.
             Sequence inner;
             inner.Append(t.Move("a", 2)).AppendCallback(t.Tell("i")).OnComplete(t.Tell("inner"));
             Sequence()
                 .AppendInterval(1 / 60.f)
                 .Append(inner)
                 .AppendCallback(t.Tell("o"))
                 .OnComplete(t.Tell("outer"));
         },
         "a<1 a>3 i3 inner3 o3 outer3 "},
        {"empty nested",
         [](TweenTest& t) {
             Sequence().Append(Sequence().OnComplete(t.Tell("inner"))).AppendCallback(t.Tell("o"));
         },
         "inner1 o1 "},
        {"looped sequence",
         [](TweenTest& t) {
             Sequence()
                 .Append(t.Move("a", 2))
                 .AppendCallback(t.Tell("c"))
                 .SetLoops(2)
                 .OnComplete(t.Tell("e"));
         },
         "a<1 a>2 c2 a>4 c4 e4 "},
        {"killed inside",
         [](TweenTest& t) {
             // Killed before its turn, b tells nothing but leaves its two frames in place, so e
             // comes at 4 and not at 2.
             Tween b = t.Move("b", 2);
             Sequence()
                 .Append(t.Move("a", 2).OnComplete([b]() mutable { b.Kill(); }))
                 .Append(b)
                 .OnComplete(t.Tell("e"));
         },
         "a<1 e4 "},
        {"killed inside a loop",
         [](TweenTest& t) {
             // The kill comes when a has already ended in this loop and doesn't take it out of the
             // next: a>4 is still told.
             Tween a = t.Move("a", 2);
             Sequence()
                 .Append(a)
                 .AppendCallback([a]() mutable { a.Kill(); })
                 .SetLoops(2)
                 .OnComplete(t.Tell("e"));
         },
         "a<1 a>2 a>4 e4 "},
        {"steps shorter than a frame",
         [](TweenTest& t) {
             // 0.1 ms, 1 ms and no time at all fit into one frame of 16.7 ms; a part doesn't cost
             // a frame of its own.
             Sequence()
                 .AppendInterval(0.0001f)
                 .AppendCallback(t.Tell("c"))
                 .Append(Tweens::MoveX(t.object, 1, 0.001f).OnComplete(t.Tell("a>")))
                 .Append(t.Move("b", 0));
         },
         "c1 a>1 b<1 b>1 "},
        {"parts at given moments",
         [](TweenTest& t) {
             Sequence()
                 .Append(t.Move("a", 4))
                 .Insert(1 / 60.f, t.Move("b", 2))
                 .InsertCallback(2 / 60.f, t.Tell("c"));
         },
         "a<1 b<1 c2 b>3 a>4 "},
        {"grown after it was put in",
         [](TweenTest& t) {
             // The outer sequence must not fix its length on Append: the two frames added to inner
             // afterwards move e from 1 to 3.
             Sequence inner;
             inner.Append(t.Move("a", 1));
             Sequence().Append(inner).OnComplete(t.Tell("e"));
             inner.AppendInterval(2 / 60.f).AppendCallback(t.Tell("i"));
         },
         "a<1 a>1 i3 e3 "},
        {"grown while it runs",
         [](TweenTest& t) {
             // The captured copy refers to the same sequence. b is put behind c, which was there
             // already, and e waits for it.
             Sequence s;
             s.Append(t.Move("a", 1))
                 .AppendCallback([&t, s]() mutable { s.Append(t.Move("b", 2)); })
                 .AppendCallback(t.Tell("c"))
                 .OnComplete(t.Tell("e"));
         },
         "a<1 a>1 c1 b<1 b>3 e3 "},
        {"a new goal on the way",
         [](TweenTest& t) {
             // A tween made in a callback gets its first step in the next frame, hence b<3, where
             // a part of the sequence would begin in frame 2.
             Tween a = t.Move("a", 4);
             Sequence().AppendInterval(2 / 60.f).AppendCallback([&t, a]() mutable {
                 a.Kill();
                 t.Move("b", 2, 0);
             });
         },
         "a<1 b<3 b>4 "},
        {"its owner ends on the way",
         [](TweenTest& t) {
             Object& owner = Object::Make("Owner");
             Sequence(owner)
                 .AppendCallback([&] { owner.Destroy(); })
                 .AppendCallback(t.Tell("c"))
                 .OnComplete(t.Tell("e"));
             Tweens::MoveX(owner, 1, 1 / 60.f).OnStart([&] { owner.Destroy(); }).OnComplete(t.Tell("m"));
         },
         ""},
        {"a value that can't be changed",
         [](TweenTest& t) {
             // The failing part keeps its length: c still comes after two frames.
             const auto fail = [](float) { throw std::runtime_error("oh"); };
             Sequence().Append(Tweens::Run(t.object, 0, 1, 2 / 60.f, fail)).AppendCallback(t.Tell("c"));
         },
         "c2 "},
        {"a callback that fails",
         [](TweenTest& t) {
             t.Move("a", 1).OnUpdate([] { throw std::runtime_error("oh"); });
             t.Move("b", 1);
         },
         "a<1 a>1 b<1 b>1 "},
        {"completed from its own callback",
         [](TweenTest& t) {
             // Complete runs through what is left at once: b tells its start and its end in frame
             // 1 instead of taking three frames, and e comes once.
             Sequence s;
             s.Append(t.Move("a", 1))
                 .AppendCallback([s]() mutable { s.Complete(); })
                 .Append(t.Move("b", 3))
                 .OnComplete(t.Tell("e"));
         },
         "a<1 a>1 b<1 b>1 e1 "},
    };
    for (const auto& test : cases) {
        told.clear();
        begin = Clock::Frame();
        test.make(*this);
        // More than the longest case needs, which is six frames; a tween that still counts
        // afterwards has been left behind.
        driver.Step(12);
        EXPECT_EQ(told, test.told) << test.name;
        EXPECT_EQ(Tweens::Count(), 0) << test.name;
    }
}

// A frame as long as everything together: all callbacks come, in the order of their times, and the next part
// begins where the last one ended.
TEST_F(TweenTest, TimeLeftOverIsCarriedOn) {
    Sequence sequence;
    sequence.Append(Move("a", 3, 100)).Join(Move("j", 1)).AppendCallback(Tell("c"));
    sequence.Append(Tweens::MoveX(object, 200, 6 / 60.f).SetEase(Ease::Linear));
    // One frame of 6/60 s. j ends at 1/60 and a at 3/60, so j> is told first; the remaining 3/60
    // take the next move halfway from 100 to 200.
    driver.Step(1, 6 / 60.);
    EXPECT_EQ(told, "a<1 j<1 j>1 a>1 c1 ");
    EXPECT_NEAR(X(), 150, 0.01f);
    driver.Step(1, 3 / 60.);
    EXPECT_EQ(X(), 200);

    // A hundred steps of 12.3 ms: 1.23 s, and not a hundred frames.
    Sequence steps;
    int count = 0;
    for (int i = 0; i < 100; ++i) steps.AppendInterval(0.0123f).AppendCallback([&] { ++count; });
    // 73 frames are 1.2167 s, enough for 98 steps of 0.0123 s (98.9); the 74th reaches 1.2333 s,
    // past the end at 1.23 s.
    driver.Step(73);
    EXPECT_EQ(count, 98);
    driver.Step();
    EXPECT_EQ(count, 100);
    EXPECT_FALSE(steps.IsActive());
}

TEST_F(TweenTest, ReadsItsStartWhenItBegins) {
    Tweens::MoveX(object, 100, 2 / 60.f).SetEase(Ease::Linear);
    // Set before the first step, so the way runs from 50 to 100 and its middle is 75.
    object.place.SetX(50);
    driver.Step();
    EXPECT_NEAR(X(), 75, 0.01f);
    driver.Step();
    EXPECT_EQ(X(), 100);
    // Two on one value: the later one writes last.
    Tweens::MoveX(object, 0, 2 / 60.f);
    Tweens::MoveX(object, 500, 2 / 60.f);
    driver.Step(2);
    EXPECT_EQ(X(), 500);
}

TEST_F(TweenTest, BackAndForthShowsTheWayBack) {
    Tweens::MoveX(object, 100, 2 / 60.f).SetEase(Ease::Linear).SetLoops(2, LoopType::BackAndForth);
    // A loop lasts four frames: up to 10, then to 30. The second plays its parts in reverse, 20 10
    // 5 0, and the third goes forth again.
    Sequence turn;
    turn.Append(Tweens::MoveY(object, 10, 2 / 60.f).SetEase(Ease::Linear));
    turn.Append(Tweens::MoveY(object, 30, 2 / 60.f).SetEase(Ease::Linear))
        .SetLoops(3, LoopType::BackAndForth);
    std::string way;
    for (int i = 0; i < 12; ++i) {
        driver.Step();
        way += std::to_string(static_cast<int>(object.place.Position().y + 0.5f)) + " ";
        if (i == 2) EXPECT_NEAR(X(), 50, 0.01f);
    }
    EXPECT_EQ(way, "5 10 20 30 20 10 5 0 5 10 20 30 ");
    EXPECT_EQ(X(), 0);
}

// Each loop of a sequence begins where the first one did, also for what its later parts move.
TEST_F(TweenTest, LoopsBeginAnew) {
    Sequence()
        .Append(Tweens::MoveX(object, 10, 1 / 60.f))
        .Append(Tweens::MoveY(object, 5, 1 / 60.f))
        .SetLoops(2);
    std::string way;
    for (int i = 0; i < 4; ++i) {
        driver.Step();
        way += Format("{0},{1} ", X(), object.place.Position().y);
    }
    EXPECT_EQ(way, "10,0 10,5 10,0 10,5 ");
}

TEST_F(TweenTest, FollowsAPathAtAnEvenSpeed) {
    // The path begins at the object's own place, (0, 0), so it is 30 + 10 = 40 long and takes 10 a
    // frame.
    Tweens::MoveAlong(object, {{30, 0}, {30, 10}}, 4 / 60.f, Tweens::Path::Straight).SetEase(Ease::Linear);
    std::string way;
    for (int i = 0; i < 4; ++i) {
        driver.Step();
        way += Format("{0:0.0},{1:0.0} ", X(), object.place.Position().y);
    }
    EXPECT_EQ(way, "10.0,0.0 20.0,0.0 30.0,0.0 30.0,10.0 ");

    object.place.SetPosition({0, 0});
    Tweens::MoveAlong(object, {{50, 50}, {100, 0}}, 20 / 60.f).SetEase(Ease::Linear);
    Vec2 last;
    float shortest = 1000, longest = 0;
    for (int i = 0; i < 20; ++i) {
        driver.Step();
        const float step = (object.place.Position() - last).Length();
        shortest = std::min(shortest, step);
        longest = std::max(longest, step);
        last = object.place.Position();
        if (i == 9) EXPECT_NEAR(last.y, 50, 0.5f);
    }
    EXPECT_EQ(last, (Vec2{100, 0}));
    // On the curve the distances per frame may differ by less than a tenth, so progress has to go
    // by length and not by the curve's own parameter.
    EXPECT_LT(longest / shortest, 1.1f);
}

TEST_F(TweenTest, PunchesAndShakesComeBack) {
    object.place.SetPosition({3, 4});
    Tweens::PunchScale(object, {0.5f, 0.5f}, 0.5f, 1);
    Tweens::PunchRotation(object, 30, 0.5f, 10, 0.3f);
    Tweens::Shake(object, {10, 0}, 0.5f, {.loose = 0});
    float largest = 0, left = 0, right = 0, most = 0, least = 0;
    for (int i = 0; i < 30; ++i) {
        driver.Step();
        const Place& place = object.place;
        largest = std::max(largest, place.Scale().x);
        left = std::min(left, X() - 3), right = std::max(right, X() - 3);
        most = std::max(most, place.Rotation()), least = std::min(least, place.Rotation());
        EXPECT_NEAR(place.Position().y, 4, 1e-5f);
    }
    EXPECT_NEAR(largest, 1.5f, 0.05f);
    EXPECT_GT(most, 15);
    EXPECT_LT(least, -3);
    EXPECT_GT(least, -10);
    EXPECT_LT(left, -3);
    EXPECT_GT(right, 3);
    // Compared exactly: at the end the first values have to be restored, not merely approached.
    EXPECT_EQ(object.place.Position(), (Vec2{3, 4}));
    EXPECT_EQ(object.place.Rotation(), 0);
    EXPECT_EQ(object.place.Scale(), (Vec2{1, 1}));
}

TEST_F(TweenTest, CountsEachNumberOnce) {
    std::string counted;
    // The value grows by 0.5 a frame, so whole numbers can last for two frames; the callback must
    // come on a change, four times in six frames.
    Tweens::Number(object, 7, 10, 6 / 60.f, [&](int n) {
        counted += std::to_string(n) + " ";
    }).SetEase(Ease::Linear);
    driver.Step(6);
    EXPECT_EQ(counted, "7 8 9 10 ");
}

TEST_F(TweenTest, KilledOrWithoutItsObjectItReportsNothing) {
    Tween killed = Move("k", 3);
    Tween whole = Move("w", 3);
    Move("o", 3).BindTo(object);
    Object& other = Object::Make("Other");
    Tweens::MoveX(other, 9, 3 / 60.f).OnComplete(Tell("gone"));
    // Not bound to `other`: when that is destroyed the first part falls silent, but its three
    // frames still pass and "on" comes at 3.
    Sequence mixed;
    mixed.Append(Tweens::MoveX(other, 9, 3 / 60.f).OnComplete(Tell("gone"))).AppendCallback(Tell("on"));
    driver.Step();
    told.clear();
    killed.Kill();
    whole.Complete();
    EXPECT_EQ(told, "w>1 ");
    EXPECT_EQ(X(), 100);
    EXPECT_FALSE(killed.IsActive());
    other.Destroy();
    driver.Step(3);
    EXPECT_EQ(told, "w>1 o>3 on3 ");
    Tween again = Move("n", 3);
    Tweens::KillOf(object);
    EXPECT_FALSE(again.IsActive());
    // Ended without being raised is how a wait learns that the tween was cut.
    EXPECT_TRUE(again.Ended().IsEnded());
    EXPECT_FALSE(again.Ended().IsRaised());
}

TEST_F(TweenTest, RoutinesWaitForItAndItRunsWhileHidden) {
    // The waiting routine sits on an object of its own, because deactivating an object ends its
    // routines, while tweens on it run on.
    Component& owner = Object::Make("Owner").Add<Component>();
    owner.StartRoutine([this]() -> Routine {
        const bool completed = co_await Move("a", 2);
        Tell(completed ? "done" : "cut")();
    });
    object.SetActive(false);
    driver.Step(3);
    EXPECT_EQ(told, "a<1 a>2 done2 ");
}

TEST(Ease, BeginsAndEndsWhereItShould) {
    // Relies on the eases being numbered from 0 without gaps and on InOutBounce being the last.
    for (int ease = 0; ease <= static_cast<int>(Ease::InOutBounce); ++ease) {
        EXPECT_NEAR(EaseValue(static_cast<Ease>(ease), 0), 0, 1e-5f) << ease;
        EXPECT_NEAR(EaseValue(static_cast<Ease>(ease), 1), 1, 1e-5f) << ease;
    }
    // 1 - 0.5² = 0.75, then 4 · 0.25³ = 0.0625, and √(1 - 0.5²) = 0.8660.
    EXPECT_FLOAT_EQ(EaseValue(Ease::OutQuad, 0.5f), 0.75f);
    EXPECT_FLOAT_EQ(EaseValue(Ease::InOutCubic, 0.25f), 0.0625f);
    EXPECT_NEAR(EaseValue(Ease::OutCirc, 0.5f), 0.8660f, 1e-4f);
}

}  // namespace
