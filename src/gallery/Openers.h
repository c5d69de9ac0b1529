#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "gallery/Popup.h"

namespace Gallery {

// Component that opens a popup in front of the rest of its canvas.
class PopupOpener final : public Engine::Component {
public:
    void Open();
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<Popup> popup_;
};

// Component that loads another scene.
class SceneOpener final : public Engine::Component {
public:
    void Open();
    void Fields(Engine::FieldReader& f) override;

private:
    std::string scene_;
};

}  // namespace Gallery
