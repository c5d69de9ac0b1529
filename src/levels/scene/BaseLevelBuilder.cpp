/*
 * Turns the items of a level or world map into nodes of the scene. RenderItems keeps the scenery,
 * the holder and the controller in members and fills the list of sheets, so it has to run before
 * RenderOnGround, FindSprite or a helper that reads them. Items go through in groups, a top item
 * with the sub items behind it, and each is then created according to its type. Ground goes below
 * the ground objects and skips the controller, while the rest is handed to the controller for
 * layer, night material and lists. Tilemaps come last and add their own sheets to the search.
 */
#include "levels/scene/BaseLevelBuilder.h"

#include <algorithm>
#include <utility>

#include "data/rowformat/ZothgridFileLoader.h"
#include "engine/base/Names.h"
#include "engine/files/Assets.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "framework/Logging.h"
#include "levels/LevelAssetContainer.h"
#include "levels/LevelData.h"
#include "levels/SpriteObjectsData.h"
#include "levels/scene/LevelLocationHolder.h"
#include "levels/scene/TilemapFill.h"
#include "shell/utils/Geometrics.h"

namespace Qarn {

using namespace Engine;
using Brimwick::Logging;

namespace {

constexpr Vec2 TileCell{32, 24};  // size of a cell of tilemaps, in units of the level

// Has to run before the node goes to the controller, whose Attach reads the node's y for the
// sorting order. Attaching keeps local values, so a sub item's position counts from its parent.
void Place(Node& node, const LevelItemHierarchical& item) {
    node.tag = item.tag;
    node.SetFlip(item.flipX, item.flipY);
    node.SetPosition(item.position);
    node.SetRotation(item.rotation);
}

// The size in units of the level: 64 x 48 pixels at 2 pixels per unit are 32 x 24, exactly one
// tile cell.
Vec2 SizeOf(const Sprite& sprite) { return sprite->size / sprite->pixelsPerUnit; }

// At the edges of a sprite that is stretched, the transparent pixels around it in its sheet would be seen.
Sprite WithoutOuterEdge(const Sprite& sprite) {
    // Works on a copy, because other nodes may show the same sprite unstretched.
    Sprite::Data inner = *sprite;
    const Vec2 halfPixel = 0.5f / Vec2(inner.texture->Width(), inner.texture->Height());
    // The sign makes this right for coordinates that run backwards, too: if uvMax.x is less than
    // uvMin.x, the step is negative and both ends still move towards each other.
    const Vec2 inwards = glm::sign(inner.uvMax - inner.uvMin) * halfPixel;
    inner.uvMin += inwards;
    inner.uvMax -= inwards;
    return Sprite(std::move(inner));
}

// Makes the sprite fill the area exactly, whatever its own size. A sprite of 32 x 24 units in an
// area of 320 x 24 is scaled by 10 and 1.
void AddTile(SpriteNode& node, const Sprite& sprite, const Rect& area, bool flipX, bool flipY) {
    node.Renderer().SetSprite(sprite);
    node.SetFlip(flipX, flipY);
    // The node's position is where the pivot lies, so a flip in x moves it to the other side of
    // the area: a pivot of 0.25 counts as 0.75.
    const Vec2 pivot{flipX ? 1 - sprite->pivot.x : sprite->pivot.x, sprite->pivot.y};
    node.SetPosition(area.min + pivot * area.Size());
    node.Object().SetLocalScale(Vec3(area.Size() / SizeOf(sprite), 1));
}

}  // namespace

void BaseLevelBuilder::RenderItems(const LevelData& level, BaseLevelLocationHolder& holder,
                                   LevelController& controller) {
    // The tone is a pointer into the level and is kept after this call, so the level has to
    // outlive later calls that use the scenery.
    RenderItems({.sheets = level.Sheets(),
                 .items = level.Items(),
                 .unitZ = level.UnitZ(),
                 .scale = level.Scale(),
                 .tone = level.Tone() ? &*level.Tone() : nullptr,
                 .shadowColor = level.ShadowColor()},
                holder, controller);
}

void BaseLevelBuilder::RenderItems(const LevelScenery& scenery, BaseLevelLocationHolder& holder,
                                   LevelController& controller) {
    // LevelScenery has reference members and can't be assigned, so a new one is constructed in
    // place for each level.
    scenery_.emplace(scenery);
    holder_ = &holder;
    controller_ = &controller;
    sheets_.clear();
    for (const std::string& sheet : scenery.sheets) {
        // The order is the order of the search in FindSprite: sheets "a" and "b" give "a",
        // "shadow_a", "b", "shadow_b".
        sheets_.push_back(sheet);
        sheets_.push_back("shadow_" + sheet);
    }
    holder.DestroyElementsImmediate();
    Node::ResetNodeCount();

    // A group is an item and the run of sub items after it. With the flags no, yes, yes, no the
    // groups are items 0 to 2 and item 3. Sub items at the very start have no top item, and
    // RenderWithSubItems drops them.
    const std::span items(scenery.items.hierarchicalItems);
    for (std::size_t first = 0, next; first < items.size(); first = next) {
        next = first + 1;
        while (next < items.size() && items[next].subItem) ++next;
        RenderWithSubItems(items.subspan(first, next - first));
    }
    if (!Window::Exists()) return;
    for (std::int32_t index = 0; const LevelItemTilemap& item : scenery.items.tilemapItems) {
        RenderTilemap(item, index++);
    }
}

void BaseLevelBuilder::RenderWithSubItems(std::span<const LevelItemHierarchical> items) {
    const LevelItemHierarchical& top = items.front();
    // The top item decides for its whole group. A tag keeps a sprite out of the ground, because
    // ground nodes aren't added to the controller's lists.
    const bool isGround =
        top.type == LevelItemHierarchical::Type::SPRITE && top.depth < scenery_->unitZ && top.tag == 0;
    const auto isTagged = [](const LevelItem& item) { return item.tag != 0; };
    // One tagged item is enough to keep the whole group without a window, since a tagged sub item
    // needs its parent.
    if (!Window::Exists() && (isGround || std::none_of(items.begin(), items.end(), isTagged))) return;
    Node* parent = top.subItem ? nullptr : RenderItem(top, nullptr, isGround);
    // A top item that couldn't be created takes its sub items with it.
    if (!parent) return;
    for (const LevelItemHierarchical& item : items.subspan(1)) RenderItem(item, &parent->Object(), isGround);
}

Node* BaseLevelBuilder::RenderItem(const LevelItemHierarchical& item, SceneObject* parent, bool isGround) {
    if (item.type == LevelItemHierarchical::Type::SPRITE) return RenderSprite(item, parent, isGround);
    if (isGround) return nullptr;  // animations can't be part of the ground
    return item.type == LevelItemHierarchical::Type::SCML ? RenderScml(item, parent) : RenderAnim(item, parent);
}

Node* BaseLevelBuilder::RenderSprite(const LevelItemHierarchical& item, SceneObject* parent, bool isGround) {
    const Sprite sprite = FindSprite(item.fileName);
    if (!sprite) {
        Logging::LogErrorFormat("The sheets of the level have no sprite {0}", item.fileName);
        return nullptr;
    }
    const SpriteObject* object = GetSpriteObject(item);
    // For a sprite above the ground this owner is provisional, because the controller sets the
    // parent again.
    SceneObject& owner = parent     ? *parent
                         : isGround ? holder_->GroundObjects().Object()
                                    : holder_->LevelObjectsParent();
    SpriteNode& node = Instantiate(assets_.SpriteNodePrefab(), &owner);
    node.Renderer().SetSprite(sprite);
    // Cancels the scale of the level: at 0.8 the sprite gets 1.25, and the product is 1.
    if (item.antiscale) node.SetSpriteScale(1 / scenery_->scale);
    Place(node, item);
    // The controller leaves the order of nodes with a parent alone, so the depth of a sub item is
    // used directly.
    if (parent) node.SetSortingOrder(item.depth);

    if (isGround) {
        Tint(node, item.depth);
        if (!parent) node.SetSortingOrder(Geometrics::CalcZ(item.depth, item.position.y));
        if (SpriteNode* shadow = CreateShadow(item, object)) {
            // CreateShadow puts the shadow below the common parent of shadows. A ground shadow has
            // to move to the sprite's own owner, or it would be missing from the picture of the
            // ground. Its order is one less than the sprite's, so this has to follow the sprite's
            // SetSortingOrder.
            shadow->Object().SetParent(&owner, Keep::Local);
            shadow->SetSortingOrder(node.SortingOrder() - 1);
        }
        return &node;
    }

    if (object && object->hasGlow) {
        controller_->AttachSpriteGlowNode(node, parent);
    } else {
        controller_->AttachSpriteNode(node, parent, item.depth);
    }
    controller_->AddStaticNode(node);
    // Above the ground, only top items get a shadow.
    if (parent) return &node;
    if (SpriteNode* shadow = CreateShadow(item, object)) controller_->AttachShadow(*shadow);
    return &node;
}

const SpriteObject* BaseLevelBuilder::GetSpriteObject(const LevelItemHierarchical& item) const {
    return spriteObjects_.GetSpriteObject(item.fileName);
}

SpriteNode* BaseLevelBuilder::CreateShadow(const LevelItemHierarchical& item, const SpriteObject* object) const {
    if (!object) return nullptr;
    // A flipped item without a flipped shadow picture falls back to the normal one, which is then
    // neither mirrored nor shifted.
    const bool isFlipped = item.flipX && !object->flipShadowSpriteName.empty();
    const std::string& name = isFlipped ? object->flipShadowSpriteName : object->shadowSpriteName;
    if (name.empty()) return nullptr;
    const Sprite sprite = FindSprite(name);
    if (!sprite) {
        Logging::LogErrorFormat("There is no shadow {0} for {1}", name, item.fileName);
        return nullptr;
    }
    SpriteNode& shadow = Instantiate(assets_.ShadowSpriteNodePrefab(), &holder_->ShadowsParent());
    shadow.tag = item.tag;
    shadow.Renderer().SetSprite(sprite);
    shadow.Renderer().SetColor(scenery_->shadowColor);
    shadow.SetMaterial(assets_.ShadowSpriteMaterial());
    shadow.SetFlip(false, item.flipY);
    // Moves a flipped shadow by twice the distance of its anchor from the middle: an anchor at 0.3
    // gives 0.4 to the right, and one at 0.5 gives nothing.
    shadow.SetPosition(item.position + Vec2(isFlipped ? (0.5f - object->shadowAnchor.x) * 2 : 0, 0));
    shadow.SetRotation(item.rotation);
    return &shadow;
}

// Uses nothing that RenderItems stores, so it also works for figures that are added later or with
// another controller.
ScmlNode& BaseLevelBuilder::SpawnScmlNode(const LevelItemHierarchical& item, LevelController& controller,
                                          SceneObject* parent) const {
    ScmlNode& node = Instantiate(assets_.ScmlNodePrefab());
    node.Init(item.fileName, item.scmlEntityName, false);
    node.Animatable().PlayAnimation(item.scmlAnimName, true);
    Place(node, item);
    // An entry for the single animation wins over one for the whole entity:
    // "file/entity/animation" is looked up first, then "file/entity".
    const std::string entity = std::string(SplitPath(item.fileName).second) + '/' + item.scmlEntityName;
    const SpriteObject* object = spriteObjects_.GetSpriteObject(entity + '/' + item.scmlAnimName);
    if (!object) object = spriteObjects_.GetSpriteObject(entity);
    if (object && object->hasGlow) {
        controller.AttachScmlNodeGlow(node, parent, item.depth);
    } else {
        controller.AttachScmlNode(node, parent, item.depth);
    }
    return node;
}

Node* BaseLevelBuilder::RenderScml(const LevelItemHierarchical& item, SceneObject* parent) {
    ScmlNode& node = SpawnScmlNode(item, *controller_, parent);
    // Only figures with a tag are listed, unlike sprites above the ground and frame animations,
    // which are listed with or without one.
    if (item.tag != 0) controller_->AddStaticScmlNode(node);
    return &node;
}

Node* BaseLevelBuilder::RenderAnim(const LevelItemHierarchical& item, SceneObject* parent) {
    AnimNode& node = Instantiate(assets_.AnimNodePrefab(), &holder_->LevelObjectsParent());
    node.Init(item.fileName);
    Place(node, item);
    if (parent) {
        // Flames of lamps, for example, stay bright at night.
        node.Object().SetParent(parent, Keep::Local);
        node.SetSortingOrder(item.depth);
    } else {
        controller_->AttachAnimNode(node);
    }
    controller_->AddStaticNode(node);
    return &node;
}

void BaseLevelBuilder::RenderTilemap(const LevelItemTilemap& item, std::int32_t index) {
    const Tilemap& tilemap = item.tilemap;
    if (!Assets::FindText(tilemap.tilesetFile)) {
        return Logging::LogErrorFormat("There is no tile set {0}", tilemap.tilesetFile);
    }
    Tileset tileset;
    ZothgridFileLoader::ParseFromResources(tilemap.tilesetFile, tileset);
    // Stays in the list for later tilemaps. Being last, it is searched only for names that the
    // earlier sheets don't have.
    sheets_.push_back(tileset.Spritesheet());

    // Both lists run parallel to the tiles. A tile without a sprite keeps an empty entry, so that
    // an index means the same tile in all three.
    std::vector<Sprite> sprites;
    std::vector<TileEdge> edges;
    for (const TilemapTile& placed : tilemap.tiles) {
        const Tileset::Tile* tile = tileset.GetTile(placed.item);
        const Sprite& sprite = sprites.emplace_back(tile ? FindSprite(tile->sprite) : Sprite());
        // The size is rounded to whole cells: 64 x 48 units are 2 x 2 cells, and a width of 33
        // still counts as one.
        edges.push_back(sprite ? TileEdge{IVec2(SizeOf(sprite) / TileCell + 0.5f), tile->ih} : TileEdge{});
    }

    SceneObject& root = SceneObject::Create("Tilemap", &holder_->GroundObjects().Object());
    // The group sorts the tilemap as a whole against other ground, so the orders of its tiles
    // matter only inside it. Each further tilemap passes a value one lower: 896, 895 and so on.
    root.Add<SortingGroup>().SetSortingOrder(Geometrics::CalcZ(item.depth, static_cast<float>(896 - index)));
    const auto add = [&](const Sprite& sprite, const Rect& area, bool flipX, bool flipY) -> SpriteNode& {
        SpriteNode& node = Instantiate(assets_.SpriteNodePrefab(), &root);
        AddTile(node, sprite, area, flipX, flipY);
        Tint(node, item.depth);
        return node;
    };
    if (const Sprite filling = FindSprite(tileset.SpriteFilling()); tilemap.fill && filling) {
        const Sprite stretched = WithoutOuterEdge(filling);
        for (const CellRun& run : FindFilledCells(tilemap.tiles, edges)) {
            // One stretched sprite covers a whole run: a start of (2, 3) and a length of 10 give
            // the area from (64, 72) to (384, 96).
            const Vec2 corner = Vec2(run.start) * TileCell;
            add(stretched, {corner, corner + Vec2(run.length, 1) * TileCell}, false, false);
        }
    }
    for (std::size_t i = 0; i < sprites.size(); ++i) {
        if (!sprites[i]) continue;
        const TilemapTile& tile = tilemap.tiles[i];
        const Vec2 corner = Vec2(tile.x, tile.y) * TileCell;
        // Tiles keep their natural size, which may exceed a cell, and later ones in the list cover
        // earlier ones.
        add(sprites[i], {corner, corner + SizeOf(sprites[i])}, tile.flipX, tile.flipY)
            .SetSortingOrder(static_cast<int>(i));
    }
}

// Finds a sprite by its name in a level file, which may have folders and an extension.
Sprite BaseLevelBuilder::FindSprite(std::string_view fileName) const {
    if (fileName.empty()) return {};
    // Folders don't count: "trees/oak.png" is looked up as "oak" in each sheet, and the first hit
    // wins.
    const std::string name(FileStem(fileName));
    for (const std::string& sheet : sheets_) {
        if (Sprite sprite = Sprite::Find(sheet + '/' + name)) return sprite;
    }
    return {};
}

void BaseLevelBuilder::Tint(Node& node, std::int32_t depth) const {
    const ToneLevelData* tone = scenery_->tone;
    // The tone's layer is included: with layer 2, depths of 2 and less are tinted.
    if (tone && tone->v > 0 && depth <= tone->layer) node.SetMaterial(assets_.ToneMaterial());
}

}  // namespace Qarn
