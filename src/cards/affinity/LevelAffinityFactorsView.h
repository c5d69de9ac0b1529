#pragma once

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Qarn {

class LevelAffinityFactorView;
struct AffinityFactors;

// Shows how a level changes the damage of cards, with a badge for each affinity that gains or loses. Hides if none
// does.
class LevelAffinityFactorsView final : public Engine::Component {
public:
    // Compact badges don't say how much.
    void Draw(const AffinityFactors& factors, bool compact);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<LevelAffinityFactorView> levelAffinityFactorViewTemplate_,
        compactLevelAffinityFactorViewTemplate_;
    Engine::Ref<Engine::SceneObject> levelAffinityFactorViewsParent_;
};

}  // namespace Qarn
