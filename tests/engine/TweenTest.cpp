/*
 * Plays tweens and sequences in steps of chosen length and checks their values, callbacks and
 * lifetimes. A Tween is a handle: copies steer the same animation, and one whose animation has
 * ended can still be asked or told to stop. Tweens advance in App::Step, and those made during a
 * frame wait for the next one. A Sequence is itself a tween that lays its parts out on one
 * timeline. The fixture collects callbacks as words in `log`, so a single comparison checks their
 * order and number.
 */
#include "engine/tween/Tween.h"

#include <gmock/gmock.h>

#include <limits>
#include <string>
#include <vector>

#include "engine/App.h"
#include "engine/Time.h"
#include "engine/base/Color.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

class TweenTest : public testing::Test {
protected:
    // Animates `value` linearly.
    Tween ValueTo(float end, float duration) {
        // Gives no start value: the tween reads `value` when it starts. Many tests rely on this,
        // as a later tween goes on from wherever the one before left off.
        return Tween::To([this] { return value; }, [this](float next) { value = next; }, end, duration)
            .SetEase(Ease::Linear);
    }
    Tween::Callback Log(std::string word) {
        return [this, word] { log += word + " "; };
    }
    // Callbacks add up instead of replacing each other, so a test can put its own before or after
    // these.
    Tween LogAll(Tween tween) {
        return tween.OnStart(Log("start"))
            .OnStep(Log("step"))
            .OnPause(Log("pause"))
            .OnPlay(Log("play"))
            .OnComplete(Log("complete"))
            .OnKill(Log("kill"));
    }
    // Runs some frames and returns the value after each.
    std::vector<float> Play(std::size_t frames, float seconds) {
        std::vector<float> values;
        while (values.size() < frames) {
            app.Step(seconds);
            values.push_back(value);
        }
        return values;
    }
    static auto AreNearly(const std::vector<float>& expected) {
        return testing::Pointwise(testing::FloatNear(0.0001f), expected);
    }

    App app;
    float value = 0;
    std::string log;
};

TEST_F(TweenTest, RaisesEventsInOrder) {
    Tween tween = LogAll(ValueTo(1, 0.2f).SetDelay(0.1f));
    app.Step(0.05f);
    EXPECT_EQ(log, "");
    app.Step(0.1f);
    EXPECT_EQ(log, "start step ");
    tween.Pause();
    // Pausing twice is reported once.
    tween.Pause();
    app.Step(0.1f);
    tween.Play();
    // 0.15 seconds have counted, 0.1 of them as delay, and 0.05 of 0.2 is a quarter. The step
    // during the pause added nothing.
    EXPECT_FLOAT_EQ(value, 0.25f);
    app.Step(0.3f);
    EXPECT_EQ(log, "start step pause play step complete kill ");
    EXPECT_EQ(value, 1);
    EXPECT_FALSE(tween.IsAlive());

    log.clear();
    tween = LogAll(ValueTo(2, 0.2f));
    app.Step(0.1f);
    tween.Kill();
    // Completing a killed tween has no effect: `value` stays at 1.5, halfway from 1 to 2.
    tween.Complete();
    app.Step(0.3f);
    EXPECT_EQ(log, "start step kill ");
    EXPECT_FLOAT_EQ(value, 1.5f);

    log.clear();
    tween = ValueTo(2, 0.2f);
    // The first start callback kills the tween, so the "start" added after it and the step are
    // skipped, while the kill is still reported.
    LogAll(tween.OnStart([&] { tween.Kill(); }));
    app.Step(0.1f);
    EXPECT_EQ(log, "kill ");
}

TEST_F(TweenTest, NeverCallsBackWhenItsTargetIsDestroyed) {
    struct Door : WeakTarget {};
    auto first = std::make_unique<Door>(), second = std::make_unique<Door>();
    Tween::Call(0.1f, first.get(), Log("first"));
    // Here the target vanishes during its own callback, so the tween must look again before it
    // reports its completion.
    Tween::Call(0.1f, second.get(), [&] { second.reset(); }).OnComplete(Log("second"));
    first.reset();
    app.Step(0.2f);
    EXPECT_FALSE(second);
    EXPECT_EQ(log, "");
}

TEST_F(TweenTest, ReadsItsStartWhenItStarts) {
    // The callback runs before the start value is read: halfway from 6 to 10 is 8. Starting from
    // 100 would give 55, and from 0 it would give 5.
    ValueTo(10, 0.2f).SetDelay(0.1f).OnStart([this] { value = 6; });
    value = 100;
    Play(2, 0.1f);
    EXPECT_FLOAT_EQ(value, 8);
}

TEST_F(TweenTest, AnimatesAllTypesThatCanBeInterpolated) {
    Color color{1, 0, 0.5f, 1};
    int coins = 10;
    Vec2 size{0, 8};
    Tween::To([&] { return color; }, [&](const Color& next) { color = next; }, {0, 0, 0.5f, 0}, 0.2f);
    Tween::To([&] { return coins; }, [&](int next) { coins = next; }, 0, 0.2f);
    Tween::To([&] { return size; }, [&](const Vec2& next) { size = next; }, {4, 0}, 0.2f);
    app.Step(0.1f);  // 75 % with the default ease
    EXPECT_EQ(color, Color(0.25f, 0, 0.5f, 0.25f));
    // A quarter of 10 is 2.5, which reaches the setter as 2.
    EXPECT_EQ(coins, 2);
    EXPECT_EQ(size, Vec2(3, 2));
}

TEST_F(TweenTest, StartsInTheFrameAfterItsCreation) {
    struct Maker : Component {
        void OnStart() override { make(); }
        std::function<void()> make;
    };
    // Without a duration, each tween ends in the first frame it takes part in. The one made in
    // OnStart waits for the second frame and the one made in OnComplete for the third, so such a
    // chain can't run through within a single frame.
    SceneObject::Create().Add<Maker>().make = [this] { ValueTo(1, 0).OnComplete([this] { ValueTo(2, 0); }); };
    app.Step(0.1f);
    EXPECT_EQ(value, 0);
    app.Step(0.1f);
    EXPECT_EQ(value, 1);
    app.Step(0.1f);
    EXPECT_EQ(value, 2);
}

TEST_F(TweenTest, ToleratesRoundingErrorsOfFrameTimes) {
    // Seven times 0.1f needn't add up to exactly 0.7f, yet the seventh frame has to complete the
    // tween.
    ValueTo(1, 0.7f).OnComplete(Log("complete"));
    Play(6, 0.1f);
    EXPECT_EQ(log, "");
    app.Step(0.1f);
    EXPECT_EQ(log, "complete ");
}

TEST_F(TweenTest, Loops) {
    struct Case {
        int count;
        Loop loop;
        std::vector<float> values;  // every 0.3 seconds; a loop takes 0.4
    };
    // The frames fall at 0.3, 0.6, 0.9 and 1.2 seconds. Yoyo plays every second loop backwards, so
    // two loops end at 0 and three at 4. Incremental adds up the range, so 0.6 gives 4 + 2 = 6. At
    // 1.2, an endless Restart already shows the start of its next loop, 0, while a finite one
    // rests at 4.
    const Case cases[] = {
        {2, Loop::Restart, {3, 2, 4, 4}},
        {2, Loop::Yoyo, {3, 2, 0, 0}},
        {3, Loop::Yoyo, {3, 2, 1, 4}},
        {2, Loop::Incremental, {3, 6, 8, 8}},
        {Tween::Endless, Loop::Restart, {3, 2, 1, 0, 3}},
        {Tween::Endless, Loop::Yoyo, {3, 2, 1, 4, 1}},
        {Tween::Endless, Loop::Incremental, {3, 6, 9, 12, 15}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(c.loop) << " x " << c.count);
        value = 0;
        Tween tween = ValueTo(4, 0.4f).SetLoops(c.count, c.loop);
        EXPECT_THAT(Play(c.values.size(), 0.3f), AreNearly(c.values));
        EXPECT_EQ(tween.IsAlive(), c.count == Tween::Endless);
        tween.Kill();
    }
}

TEST_F(TweenTest, FollowsItsOwnTimeScaleAndThatOfTheGame) {
    // From 0 to 10 in 10 seconds, so `value` is the time counted: 0.1, then 0.1 x 3 more, then 0.1
    // x 3 x 2 more, which makes 1.
    Tween tween = ValueTo(10, 10);
    float real = 0;
    Tween::To([&] { return real; }, [&](float next) { real = next; }, 10, 10).SetEase(Ease::Linear).SetRealTime();
    app.Step(0.1f);
    tween.SetTimeScale(3);
    app.Step(0.1f);
    EXPECT_FLOAT_EQ(value, 0.4f);
    Time::SetScale(2);
    app.Step(0.1f);
    EXPECT_FLOAT_EQ(value, 1);
    Time::SetScale(0);
    Tween::Call(0, Log("call"));
    app.Step(0.1f);
    EXPECT_FLOAT_EQ(value, 1);
    EXPECT_EQ(log, "");
    EXPECT_FLOAT_EQ(real, 0.4f);
}

TEST_F(TweenTest, JumpsToATimeAndToItsEnd) {
    Tween tween = ValueTo(1, 1).SetDelay(5).SetLoops(2).OnComplete(Log("complete"));
    // Counts from the end of the delay and across loops: 1.75 is three quarters into the second
    // loop.
    tween.GoTo(1.75f);
    EXPECT_FLOAT_EQ(value, 0.75f);
    tween.GoTo(0.25f);
    EXPECT_FLOAT_EQ(value, 0.25f);
    // A jump to the end sets the value but leaves the completion to the next frame.
    tween.GoTo(2);
    EXPECT_EQ(value, 1);
    EXPECT_EQ(log, "");
    app.Step(0.1f);
    EXPECT_EQ(log, "complete ");

    tween = ValueTo(2, 1).SetLoops(Tween::Endless, Loop::Incremental).OnComplete(Log("complete"));
    tween.GoTo(2.5f);
    // An endless tween has no last loop, so completing it finishes the current one: the third,
    // which runs from 3 to 4.
    tween.Complete();
    EXPECT_EQ(value, 4);
    EXPECT_EQ(log, "complete complete ");
    EXPECT_FALSE(tween.IsAlive());

    tween = ValueTo(2, 1).SetLoops(Tween::Endless);
    EXPECT_THROW(tween.GoTo(std::numeric_limits<float>::infinity()), std::invalid_argument);
}

TEST_F(TweenTest, IsFoundByIdAndByTarget) {
    SceneObject& door = SceneObject::Create();
    SceneObject& lamp = SceneObject::Create();
    Tween first = ValueTo(1, 1).SetId(1).SetTarget(door);
    Tween second = ValueTo(1, 1).SetId(2).SetTarget(door);
    Tween other = ValueTo(1, 1).SetId(2).SetTarget(lamp);

    // Two tweens with different targets share the id 2, which shows that ids and targets select
    // independently.
    Tween::PauseAll(2);
    EXPECT_TRUE(first.IsPlaying());
    EXPECT_FALSE(second.IsPlaying());
    EXPECT_FALSE(other.IsPlaying());
    Tween::PlayAll(door);
    EXPECT_TRUE(second.IsPlaying());
    EXPECT_FALSE(other.IsPlaying());
    Tween::KillAll(1);
    EXPECT_FALSE(first.IsAlive());
    second.OnComplete(Log("complete"));
    Tween::CompleteAll(door);
    EXPECT_EQ(log, "complete ");
    EXPECT_TRUE(other.IsAlive());
}

TEST_F(TweenTest, EndsSilentlyWithItsTargetOrItsObject) {
    struct Door : WeakTarget {
        float Angle() const { return angle; }
        void SetAngle(float next) { angle = next; }
        float angle = 0;
    };
    auto door = std::make_unique<Door>(), owner = std::make_unique<Door>();
    const auto open = [&] { return LogAll(Tween::To(*door, &Door::Angle, &Door::SetAngle, 90, 0.2f)); };
    // All three are tied to the door because it was passed to To. SetTarget adds the owner for
    // `owned` and doesn't replace the door.
    Tween free = open(), owned = open().SetTarget(*owner), paused = open();
    app.Step(0.1f);
    EXPECT_GT(door->angle, 0);
    paused.Pause();
    log.clear();

    // The first tween's step destroys the door, before the steps of the others.
    free.OnStep([&] { door.reset(); });
    app.Step(0.05f);
    // Only the first tween has stepped. `owned` would have called the setter of a destroyed door
    // if its target weren't checked right before its turn.
    EXPECT_EQ(log, "step ");
    for (const Tween& tween : {free, owned, paused}) {
        EXPECT_FALSE(tween.IsAlive());
        tween.Complete();
    }

    // The setter belongs to the fixture, so `owner` is the only tie. Its end stops the tween
    // without even a call of OnKill.
    ValueTo(1, 0.2f).SetTarget(*owner).OnKill(Log("kill"));
    owner.reset();
    app.Step(0.1f);
    EXPECT_EQ(value, 0);
    EXPECT_EQ(log, "step ");
}

TEST_F(TweenTest, CallbacksMayStartAndKillTweens) {
    Tween victim;
    // Runs while the frame is still going through its tweens. It kills one and pauses another
    // whose turn is yet to come and starts a hundred more, none of which may upset the pass.
    ValueTo(1, 0.1f).OnComplete([&] {
        victim.Kill();
        for (int i = 0; i < 100; ++i) ValueTo(5, 0.1f).OnComplete(Log("new"));
        Tween::PauseAll(7);
    });
    victim = ValueTo(2, 0.1f).OnComplete(Log("victim"));
    ValueTo(3, 0.1f).SetId(7).OnComplete(Log("paused"));
    Tween last = ValueTo(4, 0.1f).OnComplete(Log("last"));
    // The step that would have completed this tween kills it, so "last" is never logged although 4
    // has been set.
    last.OnStep([&] { last.Kill(); });
    app.Step(0.1f);
    EXPECT_EQ(log, "");
    EXPECT_EQ(value, 4);
    app.Step(0.1f);
    EXPECT_EQ(log.substr(0, 8), "new new ");
    EXPECT_EQ(value, 5);

    Tween restless = ValueTo(6, 1);
    // If the jump raised OnStep again from within, this would never return. Instead the frame ends
    // with the jump's value, halfway from 5 to 6.
    restless.OnStep([&] { restless.GoTo(0.5f); });
    EXPECT_EQ(Play(1, 0.1f), std::vector{5.5f}) << "a jump in OnStep ends";
}

TEST_F(TweenTest, CanBeAwaited) {
    struct Actor : Component {};
    Tween first = ValueTo(1, 0.1f), second = ValueTo(2, 1);
    // Takes what it needs as parameters, which a coroutine keeps in its own frame; captures would
    // stay behind in the lambda object.
    auto play = [](std::string& log, Tween first, Tween second) -> Routine {
        co_await first.WhenDone();
        log += "completed ";
        co_await second.WhenDone();
        log += "killed ";
        co_await second.WhenDone();
        log += "gone ";
    };
    SceneObject::Create().Add<Actor>().StartRoutine(play(log, first, second));
    EXPECT_EQ(log, "");
    app.Step(0.1f);
    EXPECT_EQ(log, "completed ");
    // The kill resumes the routine at once, without a frame. The next wait meets a tween that is
    // already gone and passes too, so both words appear.
    second.Kill();
    EXPECT_EQ(log, "completed killed gone ");

    SceneObject& door = SceneObject::Create();
    const Promise<> lost = ValueTo(1, 1).SetTarget(door).WhenDone();
    DestroyNow(door);
    // The promise must settle even if game time stands still.
    Time::SetScale(0);
    app.Step(0.1f);
    EXPECT_TRUE(lost.IsSettled());
}

TEST_F(TweenTest, EndsWhenItsSetterThrows) {
    std::string error;
    // Messages add up, so a tween that threw again in the second frame would give "stuckstuck".
    auto before = SetErrorReporter([&](std::exception_ptr thrown) { error += MessageOf(thrown); });
    Tween tween = Tween::To([] { return 0.0f; }, [](float) { throw std::runtime_error("stuck"); }, 1, 1);
    ValueTo(1, 0.1f);
    Play(2, 0.1f);
    SetErrorReporter(before);
    EXPECT_EQ(error, "stuck");
    EXPECT_FALSE(tween.IsAlive());
    EXPECT_EQ(value, 1);
}

TEST_F(TweenTest, PlaysTheCallbacksOfALongFrameInOrder) {
    // On the outer timeline, "2" falls at 0.05, "3" at 0.1 and again at 0.3 in its second loop,
    // "4" and "5" at 0.15, and "9" at 0.4, where the whole ends as well.
    Sequence inner;
    inner.AppendPause(0.05f).AppendCallback(Log("2")).AppendPause(0.1f).AppendCallback(Log("4"));
    inner.OnStart(Log("1")).OnComplete(Log("5"));
    Sequence other;
    other.AppendPause(0.1f).AppendCallback(Log("3")).AppendPause(0.1f);
    other.SetLoops(2).OnComplete(Log("9"));

    Sequence outer;
    outer.Append(inner).Join(other).InsertCallback(0.18f, Log("6"));
    outer.Insert(0.2f, ValueTo(1, 0).OnStart(Log("7")).OnComplete(Log("8")));
    outer.OnComplete(Log("10"));
    app.Step(0.01f);
    EXPECT_EQ(log, "1 ");
    Time::SetScale(4);
    // 0.3 seconds at scale 4 are 1.2, far past the end: all that remains happens in one frame, yet
    // in order of time and not part by part.
    app.Step(0.3f);
    EXPECT_EQ(log, "1 2 3 4 5 6 7 8 3 9 10 ");
}

TEST_F(TweenTest, StartsEachPartFromWhereTheOneBeforeItEnded) {
    Sequence sequence;
    // The callback at 0.1 runs before the second tween reads its start, so that one goes from 100
    // to 200. Its delay takes up room on the timeline, hence the duration of 0.1 + 0.1 + 0.1.
    sequence.Append(ValueTo(10, 0.1f))
        .AppendCallback([this] { value = 100; })
        .Append(ValueTo(200, 0.1f).SetDelay(0.1f));
    EXPECT_FLOAT_EQ(sequence.Duration(), 0.3f);
    EXPECT_THAT(Play(6, 0.05f), AreNearly({5, 100, 100, 100, 150, 200}));
    EXPECT_FALSE(sequence.IsAlive());
}

TEST_F(TweenTest, LoopsSequences) {
    struct Case {
        Loop loop;
        Ease ease;
        std::vector<float> values;
        std::string log;
    };
    // Animates to 2, calls back and animates to 6, in loops of 0.4 seconds.
    const Case cases[] = {
        {Loop::Restart, Ease::Linear, {1, 2, 4, 0, 1, 2, 4, 0, 1}, "turn end turn end "},
        {Loop::Yoyo, Ease::Linear, {1, 2, 4, 6, 4, 2, 1, 0, 1}, "turn end "},
        {Loop::Incremental, Ease::Linear, {1, 2, 4, 6, 4, 2, 4, 6, 4}, "turn end turn end "},
        {Loop::Restart, Ease::InQuad, {0.25f, 1, 2.5f, 0, 0.25f, 1, 2.5f, 0, 0.25f}, "turn end turn end "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::Message() << static_cast<int>(c.loop) << " " << static_cast<int>(c.ease));
        value = 0;
        log.clear();
        Sequence sequence;
        sequence.Append(ValueTo(2, 0.2f)).AppendCallback(Log("turn")).Append(ValueTo(6, 0.2f).OnComplete(Log("end")));
        // The ease bends the time of the whole loop, not that of each part. With InQuad, the third
        // frame is at 0.75, squared 0.5625, which is 0.225 of the 0.4 seconds: 0.025 into the
        // second part, so 2.5.
        sequence.SetLoops(Tween::Endless, c.loop).SetEase(c.ease);
        // Incremental keeps the targets and goes on from the last value: after 6, the first part
        // leads down to 2 by way of 4.
        EXPECT_THAT(Play(c.values.size(), 0.1f), AreNearly(c.values));
        // The loop that Yoyo plays backwards calls nothing, so its log holds one round only.
        EXPECT_EQ(log, c.log);
        sequence.Kill();
    }
}

TEST_F(TweenTest, PlaysNestedLoopsBackwards) {
    Sequence bounce;
    // Two loops of 0.3 seconds and a part of 0.1 make 0.7. The second round of the outer sequence
    // mirrors all of it, inner loops included.
    bounce.Append(ValueTo(4, 0.2f)).Append(ValueTo(1, 0.1f)).SetLoops(2);
    Sequence sequence;
    sequence.Append(bounce).Append(ValueTo(9, 0.1f)).SetLoops(2, Loop::Yoyo);
    // Half a step first, so that the samples fall between the joints, at 0.15, 0.25 and so on. The
    // two 5s lie on both sides of the turn at 0.7.
    app.Step(0.05f);
    EXPECT_THAT(Play(13, 0.1f), AreNearly({3, 2.5f, 1, 3, 2.5f, 5, 5, 2.5f, 3, 1, 2.5f, 3, 1}));
    app.Step(0.1f);
    EXPECT_EQ(value, 0);
    EXPECT_FALSE(sequence.IsAlive());
}

TEST_F(TweenTest, PartsOfSequencesCanBeKilled) {
    SceneObject& door = SceneObject::Create();
    Tween part = LogAll(ValueTo(1, 0.1f).SetId(3).SetTarget(door));
    Sequence sequence;
    sequence.Append(part).Append(ValueTo(2, 0.1f)).AppendCallback(Log("last")).OnComplete(Log("whole"));
    // Once a tween is part of a sequence, kills by id or target and a pause pass it by. Kill on
    // its own handle still works.
    Tween::KillAll(3);
    Tween::KillAll(door);
    part.Pause();
    app.Step(0.05f);
    EXPECT_EQ(log, "start step ");
    part.Kill();
    app.Step(0.1f);
    // The killed part stopped at 0.5. The second starts at 0.1 as planned and is now halfway from
    // 0.5 to 2.
    EXPECT_FLOAT_EQ(value, 1.25f);  // the other part keeps its time
    app.Step(0.1f);
    EXPECT_EQ(log, "start step kill last whole ");

    log.clear();
    part = ValueTo(1, 0.1f);
    // The parts are due at 0, 0.1 and 0.2. Killing the first one early must not move the others
    // forward, so nothing is logged at 0.15.
    Sequence().Append(part).AppendPause(0.1f).Append(ValueTo(2, 0).OnStart(Log("on time")));
    app.Step(0.05f);
    part.Kill();
    app.Step(0.1f);
    EXPECT_EQ(log, "");
    app.Step(0.05f);
    EXPECT_EQ(log, "on time ");

    log.clear();
    Tween first = LogAll(ValueTo(1, 0.1f)), second = LogAll(ValueTo(1, 0.1f));
    Tween whole = Sequence().Append(first).Append(second);
    whole.Kill();
    EXPECT_EQ(log, "kill kill ");
    EXPECT_FALSE(second.IsAlive());
}

// Otherwise an endless sequence would go on forever and call back with destroyed objects.
TEST_F(TweenTest, EndsSequencesWhoseObjectsAreDestroyed) {
    SceneObject& door = SceneObject::Create();
    SceneObject& lamp = SceneObject::Create();
    Sequence doorbell, both;
    // Both animated parts depend on the door, so nothing is left without it. `both` still has the
    // lamp and ticks on until that is destroyed too.
    doorbell.Append(ValueTo(1, 0.1f).SetTarget(door)).Append(ValueTo(1, 0.1f).SetTarget(door));
    doorbell.AppendCallback(Log("ring")).OnComplete(Log("complete")).OnKill(Log("kill"));
    both.Append(ValueTo(1, 0.1f).SetTarget(door)).Join(ValueTo(1, 0.1f).SetTarget(lamp)).AppendCallback(Log("tick"));
    both.SetLoops(Tween::Endless);
    const Promise<> done = doorbell.WhenDone();
    app.Step(0.1f);
    DestroyNow(door);
    app.Step(0.1f);
    EXPECT_EQ(log, "tick tick ");
    // The doorbell ends without "ring", "complete" or "kill", but its promise settles, so a
    // waiting routine isn't left hanging.
    EXPECT_TRUE(done.IsSettled());
    DestroyNow(lamp);
    app.Step(0.1f);
    EXPECT_EQ(log, "tick tick ");
    EXPECT_FALSE(both.IsAlive());
}

TEST_F(TweenTest, PlaysEndlessTweensOnceInSequences) {
    // Has no length, so looping it without end would never leave the frame; it runs once.
    Sequence().AppendCallback(Log("empty")).SetLoops(Tween::Endless);
    // Repeated forever, this part would keep "next" from being reached.
    Sequence().Append(ValueTo(1, 0.1f).SetLoops(Tween::Endless)).AppendCallback(Log("next"));
    Play(2, 0.1f);
    EXPECT_EQ(log, "empty next ");
}

TEST_F(TweenTest, RejectsChangesOfRunningSequences) {
    Sequence playing;
    playing.AppendPause(1);
    Tween tween = ValueTo(1, 1);
    // Starts both. What has started can neither be extended nor become a part of another sequence.
    app.Step(0.1f);
    EXPECT_THROW(playing.Append(ValueTo(1, 1)), std::logic_error);
    EXPECT_THROW(Sequence().Append(tween), std::logic_error);
    Sequence self;
    EXPECT_THROW(self.Append(self), std::logic_error);
    Tween part = ValueTo(1, 1);
    self.Append(part);
    // The sequence has already planned its parts, so their timing is fixed.
    EXPECT_THROW(part.SetDelay(1), std::logic_error);
    EXPECT_THROW(part.SetLoops(2), std::logic_error);
}

TEST_F(TweenTest, JumpsIntoASequence) {
    Sequence throb;
    value = 0.95f;
    throb.Append(ValueTo(1.05f, 0.5f)).Append(ValueTo(0.95f, 0.5f)).SetLoops(Tween::Endless);
    throb.GoTo(0.5f);
    EXPECT_FLOAT_EQ(value, 1.05f);
    // A quarter second into the fourth loop, halfway from 0.95 to 1.05. The jump back to 0.75
    // lands halfway down again, with the same value.
    throb.GoTo(3.25f);
    EXPECT_FLOAT_EQ(value, 1);
    throb.GoTo(0.75f);
    EXPECT_FLOAT_EQ(value, 1);
    // Play goes on from the last jump: 0.25 more reaches the end of the loop.
    app.Step(0.25f);
    EXPECT_FLOAT_EQ(value, 0.95f);
}

}  // namespace
}  // namespace Engine
