#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "framework/events/Slot.h"

namespace Qarn {

// Component for developers: measures the frame rate during a battle and shows it at the end.
class FpsAutoLogger final : public Engine::Component {
public:
    void OnCreate() override;
    void OnUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Start();
    void Stop() { isLogging_ = false; }
    void DisplayResult();

    float interval_ = 5;  // between two samples, in seconds
    std::vector<float> fpsList_;
    bool isLogging_ = false;
    float timeSinceLastLog_ = 0;
    float minFps_ = 0, maxFps_ = 0;  // of all frames
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
