/*
 * Plays tones and measures how loud each pitch is in the recorded output. Listen clears the
 * recorder and then steps the app, so a measurement covers the latest Listen only. VolumeNow
 * listens for another 0.1 seconds itself, which counts towards the timing of fades and ends. Tests
 * that call Load start their sounds at once; the others step the app until something is heard or
 * reported.
 */
#include "engine/sound/Audio.h"

#include <gmock/gmock.h>

#include <cmath>
#include <string>
#include <vector>

#include "engine/Time.h"
#include "engine/files/Assets.h"
#include "engine/sound/Sound.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"
#include "support/Tones.h"

namespace Engine {
namespace {

constexpr float Frame = 0.01f;
// High is 1.5 times Low, so the low tone played at a pitch of 1.5 is heard as High.
constexpr int Low = 440, High = 660;

class AudioTest : public testing::Test {
protected:
    AudioTest() { WriteTone(content_, "low", Low, 1); }

    // Loads the sound, so that it starts immediately.
    void Load(const std::string& name) { loaded_.push_back(Await(app_, Assets::Load<Sound>(name))); }

    void Listen(float seconds) {
        recorder_.Clear();
        // A quotient of floats such as 0.45 / 0.01 can come out just below a whole number, and
        // without rounding a step would be lost.
        for (int i = 0; i < std::lround(seconds / Frame); ++i) app_.Step(Frame);
    }
    float VolumeNow(int pitch = Low) {
        Listen(0.1f);
        return recorder_.Volume(pitch);
    }

    // Has to stay before app_, which is constructed with its path. The folder is then also
    // destroyed after the app.
    TemporaryFolder content_;
    App app_{{.contentFolder = content_.Path()}};
    // Holds the sounds so that they aren't released during a test.
    std::vector<std::shared_ptr<const Sound>> loaded_;
    SoundRecorder recorder_;
};

TEST_F(AudioTest, PlaysAsTheOptionsSay) {
    const struct {
        PlayOptions options;
        int pitch;
        float left, right;
        float seconds;
    } cases[] = {
        {{}, Low, 0.3f, 0.3f, 1},
        {{.volume = 0.5f}, Low, 0.15f, 0.15f, 1},
        {{.volume = 1.5f}, Low, 0.45f, 0.45f, 1},
        {{.pitch = 1.5f}, High, 0.3f, 0.3f, 0.67f},
        {{.pitch = 0.5f}, Low / 2, 0.3f, 0.3f, 2},
        {{.pan = -1}, Low, 0.5f, 0, 1},
        {{.pan = 0.5f}, Low, 0.1f, 0.46f, 1},
        {{.pan = 1}, Low, 0, 0.5f, 1},
    };
    Load("low");
    for (const auto& [options, pitch, left, right, seconds] : cases) {
        SCOPED_TRACE(testing::Message() << "volume " << options.volume << " pitch " << options.pitch << " pan "
                                        << options.pan);
        const PlayingSound sound = Audio::Play("low", options);
        // Keeps the start of the sound out of the measurement, as the next Listen clears it.
        Listen(0.1f);
        Listen(0.4f);
        EXPECT_NEAR(recorder_.Level(0, pitch), left, 0.01f);
        EXPECT_NEAR(recorder_.Level(1, pitch), right, 0.01f);
        // With the 0.5 seconds above this stops 0.02 before the expected end, and the next Listen
        // goes 0.02 past it. At a pitch of 1.5 the tone of 1 second lasts 1 / 1.5 = 0.67.
        Listen(seconds - 0.52f);
        EXPECT_TRUE(sound.IsPlaying());
        Listen(0.04f);
        EXPECT_FALSE(sound.IsPlaying());
    }
}

TEST_F(AudioTest, FadesInRealTime) {
    Load("low");
    Time::SetScale(4);
    const PlayingSound sound = Audio::Play("low", {.loop = true, .fadeIn = 1});
    Listen(0.45f);
    // VolumeNow covers 0.45 to 0.55 seconds, so its middle is half of the fade. In time scaled by
    // 4 the fade would be over.
    EXPECT_NEAR(VolumeNow(), 0.5f, 0.02f);
    Listen(1);
    EXPECT_NEAR(VolumeNow(), 1, 0.02f);

    sound.SetVolume(0.2f, 1);
    Listen(0.45f);
    EXPECT_NEAR(VolumeNow(), 0.6f, 0.02f);
    Listen(1);
    Audio::SetVolume(SoundGroup::Music, 0);
    Audio::SetVolume(SoundGroup::Effects, 0, 1);
    Listen(0.45f);
    // Half of the group's fade times the sound's own 0.2 is 0.1. The silent Music group has no
    // effect on this sound.
    EXPECT_NEAR(VolumeNow(), 0.1f, 0.02f);
    Audio::SetVolume(SoundGroup::Effects, 1);
    sound.SetVolume(1);
    Listen(0.1f);

    sound.Stop(1);
    // A stopped sound no longer counts as playing, though it is heard until its fade ends, and the
    // SetVolume below can't bring it back.
    EXPECT_FALSE(sound.IsPlaying());
    sound.SetVolume(1);
    Listen(0.45f);
    EXPECT_NEAR(VolumeNow(), 0.5f, 0.02f);
    Listen(0.5f);
    EXPECT_EQ(VolumeNow(), 0);
}

TEST_F(AudioTest, MusicContinuesUntilTheNextIsLoaded) {
    WriteTone(content_, "map", Low, 0.5, "loop");
    WriteTone(content_, "victory", High, 3);
    // Music isn't loaded beforehand here, so this steps the app until the pitch is heard.
    const auto wait = [&](int pitch) { StepWhile(app_, [&] { return VolumeNow(pitch) < 0.05f; }); };
    Audio::PlayMusic("map", 0);
    wait(Low);
    Listen(1);
    EXPECT_NEAR(VolumeNow(Low), 1, 0.02f);

    Audio::PlayMusic("map", 1);
    Audio::PlayMusic("victory", 1);
    wait(High);
    // The volumes of the two fades add up to 1, so there is no gap or swell between them.
    EXPECT_NEAR(VolumeNow(High) + recorder_.Volume(Low), 1, 0.03f);
    Listen(1);
    EXPECT_NEAR(VolumeNow(High), 1, 0.02f);
    EXPECT_NEAR(recorder_.Volume(Low), 0, 0.02f);
    Listen(2);
    // The tone of 3 seconds doesn't loop and has ended by now.
    EXPECT_EQ(VolumeNow(High), 0);

    Audio::PlayMusic("map", 0);
    wait(Low);
    Audio::StopMusic(0.5f);
    Listen(0.6f);
    EXPECT_EQ(VolumeNow(Low), 0);
}

TEST_F(AudioTest, ManySoundsReplaceEachOtherWithoutClicks) {
    Load("low");
    const PlayingSound important = Audio::Play("low", {.loop = true, .priority = 1});
    const PlayingSound first = Audio::Play("low", {.loop = true});
    PlayingSound last;
    // These are more than can sound at once, so earlier ones of the same priority have to give
    // way. One of a lower priority doesn't start at all.
    for (int i = 0; i < 300; ++i) last = Audio::Play("low", {.loop = true});
    EXPECT_TRUE(important.IsPlaying());
    EXPECT_FALSE(first.IsPlaying());
    EXPECT_TRUE(last.IsPlaying());
    EXPECT_FALSE(Audio::Play("low", {.priority = -1}).IsPlaying());

    Listen(1);
    // Measures again after a second, when the replacing is over.
    Listen(1);
    const float peak = recorder_.Peak();
    EXPECT_NEAR(peak, 1, 0.01f);
    // A strongly clipped sine nears a square wave, whose base tone is 4 / pi = 1.27 times its
    // peak.
    EXPECT_NEAR(recorder_.Level(0, Low), peak, 0.02f);  // a clipped wave would be louder by a quarter
}

TEST_F(AudioTest, IsSilentWhileTheAppIsPaused) {
    Load("low");
    const PlayingSound sound = Audio::Play("low");
    Listen(0.5f);
    app_.SetPaused(true);
    EXPECT_EQ(VolumeNow(), 0);
    Listen(1);
    app_.SetPaused(false);
    EXPECT_NEAR(VolumeNow(), 1, 0.02f);
    // Makes 0.5 + 0.1 + 0.3 = 0.9 seconds played of 1, as the 1.1 seconds of the pause don't
    // count.
    Listen(0.3f);
    EXPECT_TRUE(sound.IsPlaying());
    Listen(0.2f);
    EXPECT_FALSE(sound.IsPlaying());
}

TEST_F(AudioTest, ReportsUnplayableSounds) {
    content_.Write("damaged.ogg", "no sound at all");
    CapturedLog log;
    for (const char* name : {"missing", "damaged"}) {
        const PlayingSound sound = Audio::Play(name);
        // Sounds are loaded while the app steps, so the failure is in the log only once the sound
        // has stopped counting as playing.
        StepWhile(app_, [&] { return sound.IsPlaying(); });
        EXPECT_THAT(log.Take(), testing::HasSubstr(name));
    }
}

}  // namespace
}  // namespace Engine
