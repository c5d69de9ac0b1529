#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "engine/ui/controls/Button.h"

namespace Gallery {

// Component that adds a button for each popup of the game to its object. A tap opens the popup.
class PopupList final : public Engine::Component {
public:
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<Engine::Button> button_;
};

// Component that asks for a second tap on its button, as the game does before something is spent.
class SecondTap final : public Engine::Component {
public:
    void OnCreate() override;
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
