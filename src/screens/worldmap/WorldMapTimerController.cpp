#include "screens/worldmap/WorldMapTimerController.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/locations/BattleLocation.h"
#include "localization/FormatUtils.h"
#include "screens/events/EventOver.h"
#include "ui/kit/EachSecond.h"

namespace Qarn {

ENGINE_COMPONENT(WorldMapTimerController);

void WorldMapTimerController::StartTimer(const BattleLocation& location) {
    location_ = &location;
    const std::optional<MapCountdown> countdown = location.Countdown();
    Object().SetActive(countdown.has_value());
    if (countdown && countdown->left > Engine::TimeSpan()) Redraw();
    StopRoutines();
    UI::EachSecond(*this, [this] { Redraw(); });
}

void WorldMapTimerController::StopTimer() { Object().SetActive(false); }

void WorldMapTimerController::Redraw() {
    const std::optional<MapCountdown> countdown = location_->Countdown();
    if (countdown && countdown->left > Engine::TimeSpan()) {
        const Engine::Markup time = FormatUtils::FormatTimeSpan(countdown->left);
        auto& text = Part<Engine::Label>("Time");
        return countdown->text.name.empty() ? text.SetMarkup(time.text) : text.SetKey(countdown->text, {time});
    }
    StopTimer();
    if (countdown) TellThatEventIsOver(countdown->overTitle, countdown->overText);
}

}  // namespace Qarn
