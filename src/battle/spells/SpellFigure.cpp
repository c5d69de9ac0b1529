/*
 * Creates and animates the figure of a placed spell. Spawn makes it from a prefab under the parent
 * of the traps, places it and loads its look; after that Play loops it and PlayAndRemove ends its
 * life.
 */
#include "battle/spells/SpellFigure.h"

#include "battle/BattlePrefabContainer.h"
#include "battle/hub/FightController.h"
#include "engine/draw/RendererGroup.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "levels/LevelAssetContainer.h"
#include "levels/scene/LevelController.h"
#include "levels/scene/LevelLocationHolder.h"
#include "shell/GameManager.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/TweenHelper.h"
#include "spells/ISpell.h"

namespace Qarn {

ENGINE_COMPONENT(SpellFigure);

SpellFigure& SpellFigure::Spawn(FightController& fight, const SpellPreview& look, const Engine::Vec2& position,
                                std::int32_t layer) {
    SpellFigure& figure =
        Instantiate(fight.BattlePrefabContainer().SpellFigurePrefab(), &fight.LevelLocationHolder().TrapsParent());
    // MoveTo takes an absolute layer, while the layer of Spawn counts from that of the units,
    // hence the sum.
    figure.MoveTo(position, fight.Level().UnitZ() + layer);
    figure.animatable_.Init2DEntity(figure.Object(), look.scmlPath, look.entityName, false);
    figure.animatable_.ApplyCharacterMap(look.characterMapName);
    // At night a figure takes the night material, unless its look glows by itself.
    if (fight.LevelController().IsNight() && !look.glows) {
        figure.animatable_.SetMaterial(GameManager::Instance()->LevelAssetContainer()->NightMaterial());
    }
    return figure;
}

void SpellFigure::Play(std::string_view once, std::string_view forever) {
    if (once.empty()) return animatable_.PlayAnimation(forever, true);
    animatable_.PlayAnimation(once, false);
    if (!forever.empty()) animatable_.QueueAnimation(forever, true);
}

void SpellFigure::MoveTo(const Engine::Vec2& position, std::int32_t layer) {
    Object().SetLocalPosition({position, 0});
    // The order depends on y too, so every move has to set it anew.
    Object().Require<Engine::SortingGroup>().SetSortingOrder(Geometrics::CalcZ(layer, position.y));
}

void SpellFigure::PlayAndRemove(std::string_view last) {
    animatable_.PlayAnimation(last, false);
    // This call has no fight as its target, unlike those made through Later.
    Engine::Tween::Call(animatable_.GetAnimationDuration(last), TweenHelper::DestroyCallback(Object()));
}

}  // namespace Qarn
