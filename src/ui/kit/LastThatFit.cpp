#include <ranges>

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Grid.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

// Component that only shows the last children of its object: as many as fit side by side into the cells of its grid.
class LastThatFit final : public Engine::Component {
    void OnLateUpdate(float) override {
        const auto& grid = Object().Require<Engine::Grid>();
        const float gap = grid.Spacing().x, width = Object().GetRectTransform().Size().x;
        auto room = static_cast<int>((width + gap) / (grid.Cell().x + gap));
        for (const auto& child : Object().Children() | std::views::reverse) child->SetActive(room-- > 0);
    }
};

ENGINE_COMPONENT(LastThatFit);

}  // namespace Qarn
