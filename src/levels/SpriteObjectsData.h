#pragma once

#include <string>
#include <string_view>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Vectors.h"

namespace Qarn {

// What levels draw together with a sprite or an animation. Names of sprites are empty where there are none, and have no
// extension.
struct SpriteObject {
    using Vec2 = Engine::Vec2;

    Vec2 anchor{0, 0};
    bool hasGlow = false;  // keeps its brightness at night
    bool hasPulse = false;
    bool isWild = false;       // also stands beside battlefields that have it
    bool isLevelNode = false;  // marks a level on a world map
    float windPeriod = 0, windDx = 0;
    float delay = 0, delayRandom = 0;

    std::string shadowSpriteName;
    std::string flipShadowSpriteName;  // the shadow of an item that is flipped; with its extension
    Vec2 shadowAnchor{0, 0};

    std::string overlaySpriteFrame;
    Vec2 overlayAnchor{0, 0};

    // A part that turns, and its shadow.
    std::string rotatorName, rotatorShadow;
    Vec2 rotatorOffset{0, 0}, rotatorAnchor{0, 0};
    float rotatorPeriod = 0;
    Vec2 rotatorShadowOffset{0, 0}, rotatorShadowAnchor{0, 0}, rotatorShadowScale{0, 0};
    float rotatorShadowSkew = 0;
};

// The sprite objects by the names that items of levels have, such as "tree_1.png". Three files list them:
//
//   tree_1.png 0.5 0 shadow tree_1_shadow.png 0.4 0.1 glow
class SpriteObjectsData final : public IZothgridRowParser {
public:
    SpriteObjectsData();

    void Parse(RowParams row) override;

    // Null if there is none.
    const SpriteObject* GetSpriteObject(std::string_view spriteName) const { return spriteObjects_.Find(spriteName); }

private:
    Engine::OrderedMap<std::string, SpriteObject> spriteObjects_;
};

}  // namespace Qarn
