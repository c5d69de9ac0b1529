#include "battle/effects/FlashController.h"

#include <limits>

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "engine/base/Chance.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/SceneObject.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"
#include "shell/utils/TweenHelper.h"

namespace Qarn {

using namespace Engine;

namespace {

constexpr std::int32_t SOUND_THRESHOLD = 4;
constexpr float FLASH_DURATION = 0.05f;  // for rising and for falling

// Returns an invisible white area that covers the battlefield and, on wide screens, what is beside it.
MeshRenderer& CreateWhiteArea(SceneObject& parent, const Vec2& battlefield) {
    auto& area = SceneObject::Create("Flash", &parent).Add<MeshRenderer>();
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
    MeshRenderer& area =
        CreateWhiteArea(fight_.LevelLocationHolder().FlashesParent(), fight_.LevelController().battlefield);
    const std::int32_t flashes = count + Chance::Range(0, countVariation + 1);
    Sequence sequence;
    for (std::int32_t i = 0; i < flashes; ++i) {
        if (flashes > SOUND_THRESHOLD) {
            sequence.AppendCallback(
                [] { GameManager::Instance()->AudioManager()->PlaySfxRandomFrequency(SFX::THUNDER2, 0.3f, 0.1f); });
        }
        const auto alpha = static_cast<float>(intensity + Chance::Range(0, intensityVariation + 1)) / 255;
        sequence.Append(TweenHelper::FadeTo(area, alpha, 0, FLASH_DURATION));
        sequence.Append(TweenHelper::FadeTo(area, 0, 0, FLASH_DURATION));
    }
    sequence.SetTarget(fight_).OnComplete(TweenHelper::DestroyCallback(area.Object()));
}

void FlashController::ResetBattle() {
    Brimwick::Extensions::DestroyChildren(fight_.LevelLocationHolder().FlashesParent());
}

}  // namespace Qarn
