#pragma once

#include <string>

#include "battle/hud/scenes/ChatBubble.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"

namespace Qarn {

// Component that shows what units say. The bubbles are below its object.
class ChatBubblesController final : public Engine::Component {
public:
    // Shows a translated text above the unit, for some seconds of the battle.
    void AddChatbox(const std::string& textKey, const UnitModel& unit, float duration);
    bool IsAnybodyTalking() const { return !Object().Children().empty(); }
    void ResetBattle();

    void OnLateUpdate(float dt) override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<ChatBubble> chatBubblePrefab_;
};

}  // namespace Qarn
