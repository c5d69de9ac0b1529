#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Button;
}

namespace Gallery {

// A window that opens when it is made, and is gone when it has closed.
class Popup final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void Close();
    Engine::Routine CloseSlowly();

    std::vector<Engine::Ref<Engine::Button>> closeButtons_;
};

}  // namespace Gallery
