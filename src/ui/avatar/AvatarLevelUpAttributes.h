#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Color.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "engine/templates/TextKey.h"

namespace Qarn {

// Something that a level adds to the avatar, such as 1 energy. A tap explains it.
class AvatarLevelUpAttributeView final : public Engine::Component {
public:
    struct Gain {
        const char* icon;
        Engine::Color glow;
        std::string text;
        const char* tooltipTitle;
        const char* tooltipText;
    };
    void Init(const Gain& gain);

    void OnCreate() override;

private:
    Engine::TextKey tooltipTitle_, tooltipText_;
};

// Shows what a level adds to the avatar: energy, battle tickets, health and damage.
class AvatarLevelUpAttributes final : public Engine::Component {
public:
    void InitAttributes(std::int32_t avatarLevel, bool showBattleTicket);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<AvatarLevelUpAttributeView> attributeViewPrefab_;
};

}  // namespace Qarn
