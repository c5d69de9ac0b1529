/*
 * Builds a tower's picture from its type: still sprites under one root, animated figures under
 * another. Derived classes decide how a sprite is shown. Items are only added and never cleared,
 * so a view is to be filled once.
 */
#include "battle/towers/BaseTowerView.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "levels/LevelAssetContainer.h"
#include "shell/GameManager.h"
#include "shell/utils/SpriteUtils.h"

namespace Qarn {

void BaseTowerView::InitItems(const TowerType& type, bool isNight) {
    for (const PngTowerItem& item : type.pngItems) {
        const Engine::Sprite sprite = towerSprites_.GetSprite(item.pngName);
        if (!sprite) continue;
        // ShowSprite places the pivot, so the position is shifted by the pivot's distance from the
        // item's anchor.
        ShowSprite(Instantiate(pngItemPrefab_, pngItemsRoot_.Get()), sprite,
                   item.pos - SpriteUtils::GetPivotDelta(sprite, item.anchor), isNight);
    }
    for (const WendleTowerItem& item : type.wendleItems) {
        WendleTowerItemView& view = Instantiate(wendleItemPrefab_, wendleItemsRoot_.Get());
        // The size before the push is the index that this figure will have in items_.
        view.Init(type.scmlPath, item, static_cast<int>(items_.size()));
        if (isNight) view.Animatable().SetMaterial(GameManager::Instance()->LevelAssetContainer()->NightMaterial());
        view.PlayIdleAnimation();
        items_.push_back(&view);
    }
}

void BaseTowerView::Fields(Engine::FieldReader& f) {
    f("towerSprites", towerSprites_)("pngItemPrefab", pngItemPrefab_)("wendleItemPrefab", wendleItemPrefab_);
    f("pngItemsRoot", pngItemsRoot_)("wendleItemsRoot", wendleItemsRoot_);
}

}  // namespace Qarn
