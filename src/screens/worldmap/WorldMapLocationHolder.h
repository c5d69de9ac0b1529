#pragma once

#include "engine/tween/Tween.h"
#include "levels/scene/LevelLocationHolder.h"

namespace Engine {
class CanvasGroup;
}

namespace Qarn {

// Root component of the objects of a world map. Nodes and roads are over the land, and clouds over everything.
class WorldMapLocationHolder final : public BaseLevelLocationHolder {
public:
    Parent MapNodesParent{*this, "mapNodesParent"};
    Parent MapEdgesParent{*this, "mapEdgesParent"};

    void DestroyElementsImmediate() override;

    // Fades the nodes and roads in or out, however often the player zooms meanwhile.
    void ShowNodes(bool areShown);
    bool AreNodesShown() const { return areNodesShown_; }

private:
    static constexpr float FADE_DURATION = 0.25f;

    bool areNodesShown_ = true;
    Engine::Tween nodesFade_, edgesFade_;
};

}  // namespace Qarn
