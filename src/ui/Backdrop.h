#pragma once

#include <memory>
#include <string>

#include "engine/draw/gpu/Texture.h"
#include "engine/scene/Component.h"

namespace Qarn {

// Component that shows a picture of the game's world behind a menu. The object is scaled until it covers the screen,
// so that its children, such as figures, stay where they are in the picture.
//
// Some places have another picture for the night. Of their parts "Day" and "Night", only one is there.
class Backdrop final : public Engine::Component {
public:
    // The one for this time of day.
    std::shared_ptr<const Engine::Texture> Picture() const;

    void OnEnable() override;
    void OnUpdate(float) override { Cover(); }
    void Fields(Engine::FieldReader& f) override;

private:
    void Cover();

    std::string picture_, nightPicture_;
};

}  // namespace Qarn
