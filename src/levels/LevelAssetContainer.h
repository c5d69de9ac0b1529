#pragma once

#include <memory>

#include "engine/draw/gpu/Material.h"
#include "engine/templates/Template.h"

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
class LevelAssetContainer final : public Engine::Component {
    template <class T>
    using TemplateOf = Engine::TemplateOf<T>;
    using Material = std::shared_ptr<Engine::Material>;

public:
    // Gives the game materials of its own, which it changes as night falls. There are none before.
    void Init();

    const TemplateOf<SpriteNode>& SpriteNodePrefab() const { return spriteNodePrefab_; }
    const TemplateOf<ScmlNode>& ScmlNodePrefab() const { return scmlNodePrefab_; }
    const TemplateOf<ShadowSpriteNode>& ShadowSpriteNodePrefab() const { return shadowSpriteNodePrefab_; }
    const TemplateOf<AnimNode>& AnimNodePrefab() const { return animNodePrefab_; }
    const TemplateOf<TileMap>& TileMapPrefab() const { return tileMapPrefab_; }
    const TemplateOf<TowerSlot>& TowerSlotPrefab() const { return towerSlotPrefab_; }
    const TemplateOf<MapNodeView>& MapNodePrefab() const { return mapNodePrefab_; }
    const TemplateOf<MapEdgeView>& MapEdgePrefab() const { return mapEdgePrefab_; }
    const TemplateOf<MapCloudView>& MapCloudPrefab() const { return mapCloudPrefab_; }
    const TemplateOf<WorldMapSpriteNode>& MapSpriteNodePrefab() const { return mapSpriteNodePrefab_; }

    const Material& PreLevelRenderMaterial() const { return preLevelRenderMaterial_.instance; }
    const Material& SpriteStencilBufferMaterial() const { return spriteStencilBufferMaterial_.instance; }
    const Material& ShadowSpriteMaterial() const { return shadowSpriteMaterial_.instance; }
    const Material& ToneMaterial() const { return toneMaterial_.instance; }
    const Material& NightMaterial() const { return nightMaterial_.instance; }
    const Material& LightMapMaterial() const { return lightMapMaterial_.instance; }

    void Fields(Engine::FieldReader& f) override;

private:
    struct OwnMaterial {
        Material original, instance;
    };

    TemplateOf<SpriteNode> spriteNodePrefab_;
    TemplateOf<ScmlNode> scmlNodePrefab_;
    TemplateOf<ShadowSpriteNode> shadowSpriteNodePrefab_;
    TemplateOf<AnimNode> animNodePrefab_;
    TemplateOf<TileMap> tileMapPrefab_;
    TemplateOf<TowerSlot> towerSlotPrefab_;
    TemplateOf<MapNodeView> mapNodePrefab_;
    TemplateOf<MapEdgeView> mapEdgePrefab_;
    TemplateOf<MapCloudView> mapCloudPrefab_;
    TemplateOf<WorldMapSpriteNode> mapSpriteNodePrefab_;

    OwnMaterial preLevelRenderMaterial_;
    OwnMaterial spriteStencilBufferMaterial_;
    OwnMaterial shadowSpriteMaterial_;
    OwnMaterial toneMaterial_;
    OwnMaterial nightMaterial_;
    OwnMaterial lightMapMaterial_;
};

}  // namespace Qarn
