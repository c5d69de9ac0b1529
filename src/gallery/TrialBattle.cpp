/*
 * Runs a single battle outside the normal course of the game, from choosing a level to showing its
 * stars. Start puts up a loading screen and calls Open, which gathers the battle data, loads the
 * scene and creates this component in it; Play then connects the events and enters the first
 * state. When the battle ends, ShowResult fills the result panel, and the player goes on with
 * Again, Next or Back. The wanted card and the level list are shared by all battles, while states_
 * belongs to one component.
 */
#include "gallery/TrialBattle.h"

#include <algorithm>
#include <exception>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "audio/AudioManager.h"
#include "battle/deck/ReadyDeck.h"
#include "battle/hub/FightController.h"
#include "battle/hub/LifeController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/states/BattlePictures.h"
#include "cards/library/FuseEvolveCardLibrary.h"
#include "combat/BattleEvents.h"
#include "engine/base/Chance.h"
#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/files/Log.h"
#include "engine/scene/Scene.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/TestBattleLocation.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shell/input/TouchBlockingManager.h"

namespace Gallery {

using namespace Qarn;
using Engine::Scenes;

ENGINE_COMPONENT(TrialBattle);

namespace {

// Empty means that no particular card is wanted. The name stays set for later battles too.
std::string wantedCard;

// Searches towers, units and spells for the file name. The names seen on the way are collected for
// the error message, which is thrown if none matches.
CardBaseId FindWantedCard() {
    if (wantedCard.empty()) return CardBaseId::UNDEFINED;
    const FuseEvolveCardLibrary& library = CardLibrary();
    std::vector<std::string_view> names;
    for (const CardGroup group : {CardGroup::TOWER, CardGroup::UNIT, CardGroup::SPELL}) {
        for (const CardBaseId id : library.GetCardBaseIds(group)) {
            names.push_back(library.GetCardBaseDescriptor(id)->file);
            if (names.back() == wantedCard) return id;
        }
    }
    throw std::invalid_argument(Engine::UnknownNameMessage("card", wantedCard, names));
}

}  // namespace

void TrialBattle::SetCard(std::string name) { wantedCard = std::move(name); }

const std::vector<TrialBattle::Level>& TrialBattle::Levels() {
    // The levels are read on the first call and kept, so later calls are cheap and indices stay
    // the same while the program runs.
    static const std::vector<Level> levels = [] {
        std::vector<Level> all;
        for (const auto& [name, text] : Engine::Assets::Texts("level")) {
            const std::string path = "level/" + name;
            try {
                const auto level = LevelDataLoader::LoadLevel(TestBattleLocation(path), LevelDataLoadMode::Battle);
                all.push_back({path, level->TitleKey(), level->DifficultyRating()});
            } catch (const std::exception& error) {
                Engine::Log::Error(error.what());  // the others can still be played
            }
        }
        // Levels of equal difficulty keep the order in which they were read.
        std::ranges::stable_sort(all, {}, &Level::difficultyRating);
        return all;
    }();
    return levels;
}

void TrialBattle::Start(std::size_t level) {
    const Engine::Ref<Engine::SceneObject> loadingScreen = &Instantiate(Engine::Template::Require("ui/LoadingScreen"));
    // Open loads another scene, which would otherwise take the loading screen with it.
    Scenes::KeepAcrossLoads(*loadingScreen);
    Open(level).Finally([loadingScreen] { Destroy(*loadingScreen); });
}

// The index must be below Levels().size(), as it isn't checked. An unknown wanted card stops the
// opening before the scene is loaded.
Engine::Promise<> TrialBattle::Open(std::size_t level) {
    BattleGameStateData data;
    data.battleLocation = std::make_shared<TestBattleLocation>(Levels()[level].path);
    data.seed = Engine::Chance::Range(0, 1'000'000);
    data.cards = ReadyDeckFor(Levels()[level].path, Levels()[level].difficultyRating, FindWantedCard());
    data.avatar = std::make_shared<UnitType>(TestBattleLocation::AvatarFor(Levels()[level].difficultyRating));
    co_await LoadBattlePictures(data);
    co_await Scenes::Load("Battle");
    // The component is created after the load so that it belongs to the battle scene. The data is
    // moved only here, as the pictures needed it before.
    Instantiate(Engine::TemplateOf<TrialBattle>(Engine::Template::Require("gallery/TrialBattle")))
        .Play(level, std::move(data));
}

void TrialBattle::Play(std::size_t level, BattleGameStateData data) {
    level_ = level;
    GameManager::Instance()->TouchBlockingManager()->UnblockTouch();
    // The controller comes from the battle scene, so Play can't run before that is loaded.
    FightController& fight = *FightController::Instance();
    states_ = std::make_unique<BattleStateManager>(fight, std::move(data));

    BattlePausePanel& pausePanel = fight.BattleOverlay().PausePanel();
    pausePanel.RestartClicked.Add(this, &TrialBattle::Again);
    pausePanel.ExitClicked.Add(this, &TrialBattle::Back);
    fight.CutSceneLevelEnded.Add(this, &TrialBattle::Next);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(BattleEndEvent::Name, {this, &TrialBattle::ShowResult});
    // This comes last, so that the handlers are in place before the states begin to run.
    states_->GoTo(BattleStateId::LoadLevel);
}

void TrialBattle::ShowResult() {
    constexpr float FirstDelay = 0.5f, Interval = 0.35f;
    const std::int32_t stars = FightController::Instance()->LifeController().GetStarsEarned();
    AudioManager& audio = Audio();
    audio.FadePlayMusic(stars > 0 ? "victory" : "defeat");
    resultRibbon_->SetSprite(Engine::Sprite::Find(stars > 0 ? "ui/menu_ribbon_green" : "ui/menu_ribbon_red"));
    resultTitle_->SetKey({stars > 0 ? "UI_WINLOSELAYER_VICTORY" : "UI_WINLOSELAYER_DEFEAT"});
    result_->SetActive(true);
    for (int i = 0; i < 3; ++i) {
        // The panel needs three star objects; at throws if there are fewer.
        Engine::SceneObject& star = *stars_.at(static_cast<std::size_t>(i));
        // Stars from an earlier round may still be visible, so each is hidden before the earned
        // ones appear.
        star.SetActive(false);
        if (i >= stars) continue;
        // Two stars appear after 0.5 and 0.85 seconds, and the third stays hidden. The index also
        // selects the pitch of the sound.
        Engine::Tween::Call(FirstDelay + static_cast<float>(i) * Interval, this, [&audio, &star, i] {
            star.SetActive(true);
            audio.PlaySfx(SFX::STAR, SFXUtils::GetStarPitchFrequency(i));
        });
    }
}

void TrialBattle::Again() {
    result_->SetActive(false);
    // The same state manager is used again, so neither the scene nor the battle data is set up
    // anew here.
    states_->GoTo(BattleStateId::BattleRestart);
}

void TrialBattle::Next() {
    states_->ExitBattle();
    // After the hardest level comes the easiest: with 10 levels, 9 leads to 0.
    Start((level_ + 1) % Levels().size());
}

void TrialBattle::Back() {
    // The battle is left before the scene with its controller is replaced.
    states_->ExitBattle();
    Audio().FadePlayMusic("map");
    Scenes::Load("LevelChoice");
}

void TrialBattle::Fields(Engine::FieldReader& f) {
    f("result", result_)("resultRibbon", resultRibbon_)("resultTitle", resultTitle_)("stars", stars_);
    f.Operation("Again", &TrialBattle::Again);
    f.Operation("Next", &TrialBattle::Next);
    f.Operation("Back", &TrialBattle::Back);
}

}  // namespace Gallery
