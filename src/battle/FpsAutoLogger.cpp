/*
 * Measures the frame rate during a battle and shows the lowest, highest and average value in a
 * popup when the battle ends. Battle events drive it: the start event resets the values, and
 * OnUpdate then collects them. Minimum and maximum take in every measured frame, while the average
 * is made only from the samples taken once per interval.
 */
#include "battle/FpsAutoLogger.h"

#include <fmt/format.h>

#include <algorithm>
#include <limits>
#include <numeric>

#include "combat/BattleEvents.h"
#include "engine/Time.h"
#include "engine/templates/FieldReader.h"
#include "shell/GlobalNotifier.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

ENGINE_COMPONENT(FpsAutoLogger);

void FpsAutoLogger::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(BattleStartEvent::Name, {this, &FpsAutoLogger::Start});
    evtSlot_.SubscribeOn(BattleEndEvent::Name, {this, &FpsAutoLogger::DisplayResult});
    evtSlot_.SubscribeOn(BattleRestartEvent::Name, {this, &FpsAutoLogger::Stop});
    evtSlot_.SubscribeOn(BattleExitEvent::Name, {this, &FpsAutoLogger::Stop});
}

void FpsAutoLogger::Start() {
    isLogging_ = true;
    fpsList_.clear();
    // A full interval, so the first measured frame is sampled at once.
    timeSinceLastLog_ = interval_;
    // Extreme values that the first measured frame replaces.
    minFps_ = std::numeric_limits<float>::max();
    maxFps_ = 0;
}

void FpsAutoLogger::OnUpdate(float) {
    const float frame = Engine::Time::RealDelta();
    // A frame without duration would divide by zero below.
    if (!isLogging_ || frame <= 0) return;
    const float fps = 1 / frame;
    minFps_ = std::min(minFps_, fps);
    maxFps_ = std::max(maxFps_, fps);
    timeSinceLastLog_ += frame;
    if (timeSinceLastLog_ < interval_) return;
    // Subtracting instead of setting to 0 carries the excess over: with an interval of 1, 1.02
    // leaves 0.02.
    timeSinceLastLog_ -= interval_;
    fpsList_.push_back(fps);
}

void FpsAutoLogger::DisplayResult() {
    if (!isLogging_ || fpsList_.empty()) return;
    isLogging_ = false;
    const float sum = std::accumulate(fpsList_.begin(), fpsList_.end(), 0.0f);
    UI::OpenTextMessagePopup(UI::RawTextMessageConfig{
        "FPS Logging Results",
        fmt::format("FPS data sampled every {} seconds\nMin FPS: {:.1f}\nMax FPS: {:.1f}\n  Avg FPS: {:.1f}", interval_,
                    minFps_, maxFps_, sum / static_cast<float>(fpsList_.size()))});
}

void FpsAutoLogger::Fields(Engine::FieldReader& f) { f("interval", interval_); }

}  // namespace Qarn
