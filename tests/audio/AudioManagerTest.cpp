/*
 * Plays generated tones through the AudioManager and measures what can be heard. Each test file
 * has its own pitch, so a recording tells which sound was played and how loud. The fixture writes
 * the files, lets the manager read them with InitSounds and loads the effects; a test then asks
 * for sounds and steps the app, since time passes only through such steps. The tests without the
 * fixture check the tables of names and pitches, and that the game has a file for each name.
 */
#include "audio/AudioManager.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "audio/MusicUtils.h"
#include "audio/SoundVector.h"
#include "engine/files/Assets.h"
#include "engine/files/Settings.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/Sound.h"
#include "engine/ui/controls/Button.h"
#include "shell/GameManager.h"
#include "support/Await.h"
#include "support/CapturedLog.h"
#include "support/Tones.h"

namespace Qarn {
namespace {

using namespace Engine;
using testing::ElementsAre;

constexpr int Arrow = 500, Tap = 700, Tune = 900;  // hertz

class AudioManagerTest : public testing::Test {
protected:
    AudioManagerTest() {
        WriteTone(content_, "sounds/twang", Arrow, 1);
        WriteTone(content_, "sounds/button_normal1", Tap, 1);
        WriteTone(content_, "music/map", Tune, 1);
        manager_.InitSounds();
        // The effects are loaded ahead and kept in loaded_, so that they can be heard within the
        // short recording of VolumeNow. Music isn't, so its test has to wait for it.
        for (const char* name : {"sounds/twang", "sounds/button_normal1"}) {
            loaded_.push_back(Await(app_, Assets::Load<Sound>(name)));
        }
    }

    // Records the next 0.1 seconds, so each call moves the game ahead. A second pitch of the same
    // moment is read from recorder_ directly.
    float VolumeNow(int pitch) {
        recorder_.Clear();
        for (int frame = 0; frame < 10; ++frame) app_.Step(0.01f);
        return recorder_.Volume(pitch);
    }

    TemporaryFolder content_;
    // Needs the path of content_, which therefore has to be declared before it.
    App app_{{.contentFolder = content_.Path()}};
    std::vector<std::shared_ptr<const Sound>> loaded_;
    SoundRecorder recorder_;
    AudioManager manager_;
};

TEST_F(AudioManagerTest, MusicAndSoundsAreOnByDefault) {
    // The case without a value comes first, because a stored one stays for the cases after it.
    // Just 1 means on; 2 counts as off.
    const struct {
        std::optional<int> stored;
        bool on;
    } cases[] = {{std::nullopt, true}, {1, true}, {0, false}, {2, false}};
    for (const auto& [stored, on] : cases) {
        if (stored) Settings::SetInt("play_music", *stored);
        manager_.InitSounds();
        EXPECT_EQ(manager_.GetIsMusicEnabled(), on) << stored.value_or(-1);
        EXPECT_TRUE(manager_.GetIsSfxEnabled());
    }
    // The loop left 2 in the settings, so the next manager has music only if this call stores it.
    manager_.ToggleMusic(true);
    manager_.ToggleSfx(false);
    AudioManager next;
    next.InitSounds();
    EXPECT_TRUE(next.GetIsMusicEnabled());
    EXPECT_FALSE(next.GetIsSfxEnabled());
}

TEST_F(AudioManagerTest, SwitchingSoundsOffAlsoAffectsButtons) {
    auto& button = SceneObject::Create("button").Add<Button>();
    button.SetSound({"twang"});
    manager_.PlaySfx(button, SFX::BUTTON1, 1, 0.5f);
    button.Tap();
    EXPECT_NEAR(VolumeNow(Tap), 0.5f, 0.02f);
    EXPECT_NEAR(recorder_.Volume(Arrow), 0, 0.02f) << "the sound that it had before";

    for (int frame = 0; frame < 100; ++frame) app_.Step(0.01f);
    manager_.ToggleSfx(false);
    button.Tap();
    manager_.PlaySfx("twang");
    EXPECT_EQ(VolumeNow(Tap) + recorder_.Volume(Arrow), 0);
}

TEST_F(AudioManagerTest, LimitsTheNumberOfEqualSounds) {
    for (int arrow = 0; arrow < 2; ++arrow) manager_.PlaySfx("twang", 1, 0.1f);
    // Two tones would add up to 0.2, so the second request of the same moment isn't played.
    EXPECT_NEAR(VolumeNow(Arrow), 0.1f, 0.01f) << "two at the same time";

    for (int frame = 0; frame < 100; ++frame) {
        for (int arrow = 0; arrow < 5; ++arrow) manager_.PlaySfx("twang", 1, 0.1f);
        app_.Step(0.01f);
    }
    // After 500 requests in one second, just a handful of tones of 0.1 each sound together.
    const float few = VolumeNow(Arrow);
    EXPECT_GT(few, 0.25f);
    EXPECT_LT(few, 0.5f);
}

TEST_F(AudioManagerTest, PlaysAnotherVariantEachTime) {
    WriteTone(content_, "sounds/twang.2", Tap, 1);
    manager_.InitSounds();
    Await(app_, Assets::Load<Sound>("sounds/twang.2"));
    // There are two variants now, so the pitches have to alternate.
    for (const int pitch : {Arrow, Tap, Arrow}) {
        manager_.PlaySfx("twang");
        EXPECT_GT(VolumeNow(pitch), 0.9f);
        for (int frame = 0; frame < 100; ++frame) app_.Step(0.01f);
    }
}

TEST_F(AudioManagerTest, LogsAMissingSoundOnce) {
    CapturedLog log;
    for (int i = 0; i < 3; ++i) manager_.PlaySfx("harp");
    EXPECT_EQ(log.Take(), "Could not find Audio Item from file name: harp\n");
    manager_.PlaySfx("");
    manager_.PlaySfx(static_cast<SFX>(-1));
    EXPECT_EQ(log.Take(), "");
}

TEST_F(AudioManagerTest, MusicRestartsOnlyAfterAStop) {
    // Music doesn't have to be heard at once, so this steps until it is.
    const auto start = [this] {
        manager_.FadePlayMusic("map");
        StepWhile(app_, [this] { return VolumeNow(Tune) == 0; });
    };
    start();
    // Lets the tune end. The manager still takes it for the current music, so asking for the same
    // name again stays silent for the next 5 * 0.1 seconds.
    for (int frame = 0; frame < 100; ++frame) app_.Step(0.01f);
    manager_.FadePlayMusic("map");
    for (int i = 0; i < 5; ++i) EXPECT_EQ(VolumeNow(Tune), 0);

    manager_.FadeStopMusic();
    start();
    manager_.ToggleMusic(false);
    for (int frame = 0; frame < 60; ++frame) app_.Step(0.01f);
    EXPECT_EQ(VolumeNow(Tune), 0);
    manager_.FadePlayMusic("map");
    for (int i = 0; i < 5; ++i) EXPECT_EQ(VolumeNow(Tune), 0);
    manager_.ToggleMusic(true);
    start();
}

TEST(SFXUtils, StarsFormAChord) {
    // Indexes below 0 and above 2 give the nearest note. The notes are a root, a major third
    // (1.26) and a fifth (1.498).
    const float pitches[] = {1, 1, 1.26f, 1.498f, 1.498f};
    for (int index = -1; index < 4; ++index) EXPECT_EQ(SFXUtils::GetStarPitchFrequency(index), pitches[index + 1]);
}

TEST(MusicUtils, UnknownIdsGiveTheFirstPiece) {
    EXPECT_EQ(MusicUtils::GetMusicByMusicId(201), "boss01");
    EXPECT_EQ(MusicUtils::GetMusicByMusicId(7), "battle01");
}

TEST(SoundArray, ReadsFileNamesWithoutFolderAndExtension) {
    // The third token is the pitch delta and the names follow it. A name loses just its last
    // extension, so arrow.v2.wav becomes arrow.v2.
    std::string_view tokens[] = {"svec", "3", "0.1", "snd/fire/blast.ogg", "snd/arrow.v2.wav", "blow"};
    const SoundArray sounds{RowParams(tokens)};
    EXPECT_EQ(sounds.PitchDelta(), 0.1f);
    EXPECT_THAT(sounds.Sounds(), ElementsAre("blast", "arrow.v2", "blow"));
    EXPECT_EQ(SoundArray(RowParams(std::span(tokens).first(3))).GetRandomSoundFileName(), std::nullopt);
}

TEST_F(AudioManagerTest, ASoundVectorPlaysTheLastRowOfANumber) {
    SceneObject::Create("game").Add<GameManager>();
    SoundVector sounds;
    for (const char* name : {"snd/twang.ogg", "snd/button_normal1.ogg"}) {
        // Both rows have the number 3, so the second replaces the first and Play(3) gives Tap.
        std::string_view tokens[] = {"svec", "3", "0", name};
        sounds.Insert(RowParams(tokens));
    }
    sounds.Play(4);
    EXPECT_EQ(VolumeNow(Tap) + recorder_.Volume(Arrow), 0);
    sounds.Play(3);
    EXPECT_NEAR(VolumeNow(Tap), 1, 0.02f);
    EXPECT_NEAR(recorder_.Volume(Arrow), 0, 0.02f);
}

TEST(Sounds, AllHaveTheirFile) {
    const App app;
    std::vector<std::string> names{"sounds/" + std::string(SFXUtils::DEATH_SFX_NAME)};
    for (const SFX effect : Enum::Values<SFX>())
        names.push_back(fmt::format("sounds/{}", SFXUtils::GetSfxFileName(effect)));
    // The effects come from their enum, but these ids are listed by hand: a new one is checked
    // only if it is added here.
    for (const int id : {1, 2, 3, 4, 101, 102, 103, 201}) {
        names.push_back(fmt::format("music/{}", MusicUtils::GetMusicByMusicId(id)));
    }
    for (const std::string_view name :
         {MusicUtils::MAP_MUSIC, MusicUtils::BATTLE_PREPARE_MUSIC, MusicUtils::BATTLE_VICTORY_MUSIC,
          MusicUtils::BATTLE_DEFEAT_MUSIC, MusicUtils::BATTLE_OVER_MUSIC})
        names.push_back(fmt::format("music/{}", name));
    for (const std::string& name : names) EXPECT_TRUE(Assets::Read(name + ".ogg")) << name;
}

}  // namespace
}  // namespace Qarn
