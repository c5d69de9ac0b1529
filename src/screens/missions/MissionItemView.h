#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component of screens/Missions/Mission: a mission on the map table.
class MissionItemView final : public Engine::Component {
public:
    Engine::Event<const std::string&> Clicked;

    // The slot must have a mission.
    void Init(const std::string& slotKey);
    void DrawTime() const;

    void OnCreate() override;

private:
    std::string slotKey_;
};

}  // namespace Qarn
