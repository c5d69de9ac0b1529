#pragma once

#include <memory>
#include <vector>

#include "engine/draw/gpu/Material.h"
#include "shell/PrefabContainer.h"

namespace Qarn {

class AnimNode;
class MapCloudView;
class MapEdgeView;
class MapNodeView;
class ScmlNode;
class ShadowSpriteNode;
class SpriteNode;
class TileMap;
class TowerSlot;
class WorldMapSpriteNode;

// What levels are drawn with, battlefields and world maps.
class LevelAssetContainer final : public PrefabContainer {
    // A copy of the material that the template names, which the game changes as night falls.
    class OwnMaterial {
        using Material = std::shared_ptr<Engine::Material>;

    public:
        OwnMaterial(LevelAssetContainer& container, const char* name) : name_(name) {
            container.materials_.push_back(this);
        }
        OwnMaterial(const OwnMaterial&) = delete;

        const Material& operator()() const { return instance_; }

    private:
        friend LevelAssetContainer;
        const char* name_;
        Material original_, instance_;
    };
    std::vector<OwnMaterial*> materials_;

public:
    Prefab<SpriteNode> SpriteNodePrefab{*this, "spriteNodePrefab"};
    Prefab<ScmlNode> ScmlNodePrefab{*this, "scmlNodePrefab"};
    Prefab<ShadowSpriteNode> ShadowSpriteNodePrefab{*this, "shadowSpriteNodePrefab"};
    Prefab<AnimNode> AnimNodePrefab{*this, "animNodePrefab"};
    Prefab<TileMap> TileMapPrefab{*this, "tileMapPrefab"};
    Prefab<TowerSlot> TowerSlotPrefab{*this, "towerSlotPrefab"};
    Prefab<MapNodeView> MapNodePrefab{*this, "mapNodePrefab"};
    Prefab<MapEdgeView> MapEdgePrefab{*this, "mapEdgePrefab"};
    Prefab<MapCloudView> MapCloudPrefab{*this, "mapCloudPrefab"};
    Prefab<WorldMapSpriteNode> MapSpriteNodePrefab{*this, "mapSpriteNodePrefab"};

    // None before Init.
    OwnMaterial PreLevelRenderMaterial{*this, "preLevelRenderMaterial"};
    OwnMaterial SpriteStencilBufferMaterial{*this, "spriteStencilBufferMaterial"};
    OwnMaterial ShadowSpriteMaterial{*this, "shadowSpriteMaterial"};
    OwnMaterial ToneMaterial{*this, "toneMaterial"};
    OwnMaterial NightMaterial{*this, "nightMaterial"};
    OwnMaterial LightMapMaterial{*this, "lightMapMaterial"};

    void Init();

    void Fields(Engine::FieldReader& f) override;
};

}  // namespace Qarn
