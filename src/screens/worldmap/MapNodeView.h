#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "levels/scene/SpriteNode.h"

namespace Qarn {

struct MapNodeData;

// A node of a world map: a medal with the stars that the player has earned there. Forks of roads show nothing.
class MapNodeView final : public SpriteNode {
public:
    static constexpr int MAX_STARS = 3;

    // The data must exist as long as the view.
    void SetMapNodeData(const MapNodeData& node);
    const Qarn::MapNodeData& MapNodeData() const { return *node_; }

    // Shows the stars. Those that the node didn't have before fly in after the delay, which grows by their time.
    void DrawStars(int stars, int starsBefore, float& delay);
    // The node was reached, but the player hasn't chosen it yet.
    void DrawBlueBadge(bool isVisible);

    void PlayPressedTweenAnimation() { ScaleMedal(0.8f, 0.1f, Engine::Ease::OutSine); }
    void PlayReleasedTweenAnimation() { ScaleMedal(1, 0.2f, Engine::Ease::OutBack); }
    // The node appears after the delay.
    void PlayDiscoveredTweenAnimation(float delay);

    // The size of the medal, whatever plays at the moment.
    Engine::Rect DefaultScaleBounds() const;

    // Returns an empty name if the node has no sprite.
    static std::string GetSpriteNameWithMapNodeData(const Qarn::MapNodeData& node, int stars);

    void Fields(Engine::FieldReader& f) override;

private:
    void DrawMedal(int stars);
    void ScaleMedal(float scale, float duration, Engine::Ease ease);
    SpriteNode& CreateStar(int index, int count);
    void AddStar(int count, float delay);

    const Qarn::MapNodeData* node_ = nullptr;
    std::vector<SpriteNode*> stars_;
    Engine::Ref<Engine::SceneObject> starsParent_, blueBadge_;
    Engine::TemplateOf<SpriteNode> starPrefab_;
    Engine::Tween tapped_, throb_;
};

}  // namespace Qarn
