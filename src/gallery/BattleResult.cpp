/*
 * Sets the title and music for the end of a battle by whether there are stars, then schedules each
 * earned star to appear with a sound.
 */
#include "gallery/BattleResult.h"

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "shell/GameManager.h"

namespace Gallery {

using namespace Qarn;

ENGINE_COMPONENT(BattleResult);

void BattleResult::Init(std::int32_t stars) {
    constexpr float FirstDelay = 0.5f, Interval = 0.35f;
    title_->SetKey({stars > 0 ? "UI_WINLOSELAYER_VICTORY" : "UI_WINLOSELAYER_DEFEAT"});
    AudioManager& audio = *GameManager::Instance()->AudioManager();
    audio.FadePlayMusic(stars > 0 ? "victory" : "defeat");
    // Three stars appear after 0.5, 0.85 and 1.2 seconds. stars_ needs at least as many entries as
    // there are stars; with 0 or less none is scheduled.
    for (int i = 0; i < stars; ++i) {
        Engine::SceneObject& star = *stars_[static_cast<std::size_t>(i)];
        Engine::Tween::Call(FirstDelay + static_cast<float>(i) * Interval, this, [&audio, &star, i] {
            star.SetActive(true);
            audio.PlaySfx(SFX::STAR, SFXUtils::GetStarPitchFrequency(i));
        });
    }
}

void BattleResult::Fields(Engine::FieldReader& f) { f("title", title_)("stars", stars_); }

}  // namespace Gallery
