#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "localization/GameLanguage.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

// A button with a language: its flag, and its name as those who speak it write it.
class LanguageButton final : public Engine::Component {
public:
    Engine::Event<GameLanguage> LanguageSelected;

    void SetLanguage(GameLanguage language);

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    GameLanguage language_ = GameLanguage::English;
    Engine::Ref<Engine::Image> flag_;
    Engine::Ref<Engine::Label> nameText_;
};

}  // namespace Qarn
