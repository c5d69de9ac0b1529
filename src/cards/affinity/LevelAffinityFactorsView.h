#pragma once

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Qarn {

class LevelAffinityFactorView;
struct AffinityFactors;

// Shows a badge for each affinity whose cards do more or less damage in a level. Hides itself if there is none.
class LevelAffinityFactorsView final : public Engine::Component {
public:
    // Compact badges have no numbers.
    void Draw(const AffinityFactors& factors, bool compact);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::TemplateOf<LevelAffinityFactorView> levelAffinityFactorViewTemplate_,
        compactLevelAffinityFactorViewTemplate_;
    Engine::Ref<Engine::SceneObject> levelAffinityFactorViewsParent_;
};

}  // namespace Qarn
