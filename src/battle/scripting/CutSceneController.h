#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Vectors.h"

namespace Qarn {

class FightController;

// Bits of the action "cutscene".
namespace CutSceneFlag {

inline constexpr std::int32_t ON = 1;               // begins a scene, or else ends it
inline constexpr std::int32_t ANIMATE = 2;          // the black bars slide in or out
inline constexpr std::int32_t RESTORE_GAMEBAR = 4;  // the player gets the cards back when the scene ends
inline constexpr std::int32_t DISABLE_TOWERS = 8, DISABLE_HEROES = 16;
inline constexpr std::int32_t SKIP = 32;  // the player can skip the scene
inline constexpr std::int32_t EXIT = 64;  // ends a level that is only watched

}  // namespace CutSceneFlag

// Scenes that the player only watches, while the level's script lets units act and speak. CutSceneView shows the bars
// and moves the camera.
class CutSceneController final {
public:
    explicit CutSceneController(FightController& fight) : fight_(fight) {}

    // Begins or ends a scene. The camera shows a marker with the centre tag. The actions with the skip tag run if the
    // player skips the scene: they have to leave the field as the scene would.
    void CutSceneMode(std::int32_t centerMarkerTag, std::int32_t skipActionTag, std::int32_t flags);
    void Skip();
    // The battle is over.
    void EndScene();
    void ResetBattle();

    bool IsPlayingCutscene() const { return isPlaying_; }
    bool DisableTowers() const { return disableTowers_; }
    bool DisableHeroes() const { return disableHeroes_; }

    // --- What is shown
    bool HidesOverlay() const { return hidesOverlay_; }
    bool CanSkip() const { return canSkip_; }
    bool IsAnimated() const { return isAnimated_; }  // whether the bars slide
    const std::optional<Engine::Vec2>& Center() const { return center_; }
    float Progress() const;  // from 0 to 1

private:
    void Begin(std::int32_t centerMarkerTag, std::int32_t flags);
    // Returns how long the scene will take, or 0 if the script doesn't tell.
    float FindDuration() const;

    FightController& fight_;
    bool isPlaying_ = false, disableTowers_ = false, disableHeroes_ = false;
    bool hidesOverlay_ = false, canSkip_ = false, isAnimated_ = false;
    bool restoresOverlay_ = false;  // when the player skips the scene
    std::int32_t skipActionTag_ = 0;
    std::optional<Engine::Vec2> center_;
    float startTime_ = 0, duration_ = 0;
};

}  // namespace Qarn
