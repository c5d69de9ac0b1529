/*
 * Turns a request into a row of delayed calls, each of which checks the real time before it shows
 * anything. The delays belong to the battle as the tween's target, while the limit in
 * nextFlashTime_ is shared by all requests. A flash that passes is a new white area, which fades
 * in and out and is then removed.
 */
#include "battle/effects/FlashController.h"

#include <algorithm>
#include <limits>

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "engine/Time.h"
#include "engine/base/Chance.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using namespace Engine;

namespace {

constexpr std::int32_t SOUND_THRESHOLD = 4;
constexpr std::int32_t MAX_FLASHES = 100;
constexpr float FLASH_DURATION = 0.05f;  // for rising and for falling
constexpr double MIN_INTERVAL = 0.35;    // in seconds of real time

// Returns an invisible white area that covers the battlefield and, on wide screens, what is beside it.
MeshRenderer& CreateWhiteArea(SceneObject& parent, const Vec2& battlefield) {
    auto& area = SceneObject::Create("Flash", &parent).Add<MeshRenderer>();
    // The field itself spans 0 to 1 in these factors, so it is the middle third of the area both
    // ways.
    for (const Vec2& corner : {Vec2(-1, -1), Vec2(-1, 2), Vec2(2, 2), Vec2(2, -1)}) {
        area.vertices.push_back({corner * battlefield, {0, 0}, ToColor32({})});
    }
    area.triangles = {0, 1, 2, 0, 2, 3};
    area.SetSortingLayer(1);
    area.SetSortingOrder(std::numeric_limits<std::int16_t>::max());
    SetAlpha(area, 0);
    return area;
}

}  // namespace

void FlashController::DoFlash(std::int32_t intensity, std::int32_t intensityVariation, std::int32_t count,
                              std::int32_t countVariation) {
    // The upper bound of the range is excluded, hence the + 1: a count of 4 with a variation of 1
    // gives 4 or 5 flashes, and just the 5 have sound. A negative variation counts as 0.
    const std::int32_t flashes = std::min(count + Chance::Range(0, std::max(countVariation, 0) + 1), MAX_FLASHES);
    const bool hasSound = flashes > SOUND_THRESHOLD;
    for (std::int32_t i = 0; i < flashes; ++i) {
        const auto alpha = static_cast<float>(intensity + Chance::Range(0, std::max(intensityVariation, 0) + 1)) / 255;
        // Flashes follow each other every 0.1 seconds, which is less than MIN_INTERVAL. At normal
        // speed, of five flashes the first and the one at 0.4 are seen.
        const float delay = 2 * FLASH_DURATION * static_cast<float>(i);
        Tween::Call(delay, [this, alpha, hasSound] { Flash(alpha, hasSound); }).SetTarget(fight_);
    }
}

void FlashController::Flash(float alpha, bool hasSound) {
    const double now = Time::RealNow();
    // This comes before the sound, so a flash that is left out is silent, too, and doesn't prolong
    // the wait for the next one.
    if (now < nextFlashTime_) return;
    nextFlashTime_ = now + MIN_INTERVAL;
    if (hasSound) Audio().PlaySfxRandomFrequency(SFX::THUNDER2, 0.3f, 0.1f);
    MeshRenderer& area =
        CreateWhiteArea(fight_.LevelLocationHolder().FlashesParent(), fight_.LevelController().battlefield);
    TweenHelper::FadeToFadeOutRemove(area, alpha, FLASH_DURATION, FLASH_DURATION, 0);
}

void FlashController::ResetBattle() {
    Brimwick::Extensions::DestroyChildren(fight_.LevelLocationHolder().FlashesParent());
}

}  // namespace Qarn
