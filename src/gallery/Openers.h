#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "gallery/Popup.h"

namespace Gallery {

// Opens a popup in front of the rest of its canvas.
class PopupOpener final : public Engine::Component {
public:
    void Open();
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<Popup> popup_;
};

// Leaves this scene for another.
class SceneOpener final : public Engine::Component {
public:
    void Open();
    void Fields(Engine::FieldReader& f) override;

private:
    std::string scene_;
};

}  // namespace Gallery
