#pragma once

#include <string>

#include "cards/CardBaseId.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}

namespace Qarn {

struct Quest;

// Component of screens/Quests/Icon: a picture of what a quest is about. It can show two subjects side by side, such as
// an enemy and the card that has to defeat it.
class QuestSlotViewIcon final : public Engine::Component {
public:
    void DrawIcon(const Quest& quest);

    void Fields(Engine::FieldReader& f) override;

private:
    void DrawCard(CardBaseId id);
    void DrawUnit(const std::string& unitTypeKey);
    void SetIconSprite(const std::string& sprite);

    Engine::Ref<Engine::Image> icon_;
    Engine::Ref<Engine::Image> cardPicture_;
    Engine::Ref<Engine::SceneObject> card_, unit_;  // the card's frame, and the parent of the enemy
};

}  // namespace Qarn
