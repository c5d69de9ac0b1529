#include "screens/battle/BattleResultOverlay.h"

#include <fmt/format.h>

#include "audio/AudioManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "shell/GameManager.h"
#include "ui/bars/FloatingValue.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"

namespace Qarn {

ENGINE_COMPONENT(BattleResultOverlay);

void BattleResultOverlay::Show(const BattleResult& result) {
    constexpr float FirstStarDelay = 0.5f, StarInterval = 0.35f, CountDelay = 0.5f;
    const bool isVictory = result.stars > 0;
    AudioManager& audio = *GameManager::Instance()->AudioManager();
    audio.FadePlayMusic(isVictory ? "victory" : "defeat");
    ribbon_->SetSprite(Engine::Sprite::Find(isVictory ? "ui/menu_ribbon_green" : "ui/menu_ribbon_red"));
    title_->SetKey({isVictory ? "UI_WINLOSELAYER_VICTORY" : "UI_WINLOSELAYER_DEFEAT"});
    gold_->SetText(fmt::format("+{}", result.gold));
    experience_->SetText(fmt::format("+{}", result.experience));
    victory_->SetActive(isVictory);
    for (int i = 0; i < result.stars; ++i) {
        Engine::SceneObject& star = *stars_.at(static_cast<std::size_t>(i));
        Engine::Tween::Call(FirstStarDelay + static_cast<float>(i) * StarInterval, this, [&audio, &star, i] {
            star.SetActive(true);
            audio.PlaySfx(SFX::STAR, SFXUtils::GetStarPitchFrequency(i));
        });
    }
    // The player sees the old amounts first, and what comes to them.
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    panel.FreezeResourceBars();
    ShowTopPanel();
    ShowGain(panel.ExperienceBar(), result.experience);
    ShowGain(panel.BarOf(CurrencyType::Gold), result.gold);
    Engine::Tween::Call(CountDelay, this, [&panel] { panel.ThawResourceBars(); });
}

void BattleResultOverlay::ShowTopPanel() {
    PanelsManager::Instance()->AddTopPanel(Object(), {.hasBackButton = false, .hasPlayerBars = true});
}

void BattleResultOverlay::ShowGain(Engine::SceneObject* bar, std::int32_t amount) const {
    constexpr Engine::Vec2 BelowTheBar{0, -90};
    if (amount > 0) Instantiate(floatingValuePrefab_, bar).Init(amount, FloatingValueType::GAINED_RESULTS, BelowTheBar);
}

void BattleResultOverlay::Fields(Engine::FieldReader& f) {
    f("ribbon", ribbon_)("title", title_)("gold", gold_)("experience", experience_)("victory", victory_);
    f("stars", stars_)("floatingValuePrefab", floatingValuePrefab_);
    f.Operation("Again", &BattleResultOverlay::Again);
    f.Operation("Leave", &BattleResultOverlay::Leave);
}

}  // namespace Qarn
