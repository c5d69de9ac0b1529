#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "framework/localization/LocTextConfig.h"
#include "ui/rewards/RewardLook.h"

namespace Engine {
class Label;
}

namespace Qarn {

class ResourceItemView;

// What a banner says. It has texts instead of a quest, which can be claimed while its banner waits.
struct NotificationConfig {
    Brimwick::LocTextConfig title, message;
    RewardLook look;
};

// Component of ui/Notification, a banner that comes down from the upper edge of the screen.
class Notification final : public Engine::Component {
public:
    // The closed banner can be destroyed.
    Engine::Event<> OnClosed;

    void Open(const NotificationConfig& config);
    void Close();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<Engine::Label> title_, message_;
    Engine::Ref<ResourceItemView> item_;
};

}  // namespace Qarn
