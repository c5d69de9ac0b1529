#pragma once

#include <memory>
#include <vector>

#include "engine/draw/gpu/Material.h"
#include "shell/PrefabContainer.h"

namespace Qarn {

class AnimNode;
class MapEdgeView;
class MapNodeView;
class ScmlNode;
class SpriteNode;
class TowerSlot;

// Component with the prefabs and materials of levels, which are battlefields and world maps.
class LevelAssetContainer final : public PrefabContainer {
    // A copy of the template's material, which the game can change, for example at night.
    class ClonedMaterial {
        using Material = std::shared_ptr<Engine::Material>;

    public:
        ClonedMaterial(LevelAssetContainer& container, const char* name) : name_(name) {
            container.materials_.push_back(this);
        }
        ClonedMaterial(const ClonedMaterial&) = delete;

        const Material& operator()() const { return instance_; }

    private:
        friend LevelAssetContainer;
        const char* name_;
        Material original_, instance_;
    };
    std::vector<ClonedMaterial*> materials_;

public:
    Prefab<SpriteNode> SpriteNodePrefab{*this, "spriteNodePrefab"};
    Prefab<ScmlNode> ScmlNodePrefab{*this, "scmlNodePrefab"};
    Prefab<SpriteNode> ShadowSpriteNodePrefab{*this, "shadowSpriteNodePrefab"};
    Prefab<AnimNode> AnimNodePrefab{*this, "animNodePrefab"};
    Prefab<TowerSlot> TowerSlotPrefab{*this, "towerSlotPrefab"};
    Prefab<MapNodeView> MapNodePrefab{*this, "mapNodePrefab"};
    Prefab<MapEdgeView> MapEdgePrefab{*this, "mapEdgePrefab"};

    // These are null before Init.
    ClonedMaterial ShadowSpriteMaterial{*this, "shadowSpriteMaterial"};
    ClonedMaterial ToneMaterial{*this, "toneMaterial"};
    ClonedMaterial NightMaterial{*this, "nightMaterial"};
    ClonedMaterial TowerNightMaterial{*this, "towerNightMaterial"};  // for towers and their slots
    ClonedMaterial LightMapMaterial{*this, "lightMapMaterial"};

    void Init();

    void Fields(Engine::FieldReader& f) override;
};

}  // namespace Qarn
