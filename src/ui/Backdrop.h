#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Qarn {

// Component that shows a picture of the game's world behind a menu. The object is scaled until it covers the screen,
// so that its children, such as figures, stay where they are in the picture.
class Backdrop final : public Engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override { Cover(); }
    void OnUpdate(float) override { Cover(); }
    void Fields(Engine::FieldReader& f) override;

private:
    void Cover();

    std::string picture_;
};

}  // namespace Qarn
