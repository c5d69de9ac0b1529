/*
 * Builds the looping menu picture of a spell from the preview that the spell's handler gives. If
 * the effect manager knows the preview's effect name, that effect's figure replaces the one in the
 * preview. The figure is then set up on animationRoot_, placed, scaled and played.
 */
#include "spells/SpellUiView.h"

#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/GameManager.h"
#include "spells/SpellType.h"
#include "spells/effects/EffectManager.h"

namespace Qarn {

ENGINE_COMPONENT(SpellUiView);

bool SpellUiView::Init(const Card& card) {
    // Comes before the early return, so that a second Init with a spell without a preview doesn't
    // keep the earlier figure.
    animatable_.Clear();
    const ISpell* spell = card.GetSpellType()->handler.get();
    SpellPreview preview = spell ? spell->Preview(card) : SpellPreview();
    if (const EffectData* effect = GameManager::Instance()->EffectManager()->GetEffectData(preview.effectName)) {
        preview.scmlPath = effect->scmlPath;
        preview.entityName = effect->entityName;
        preview.characterMapName = effect->characterMapName;
        // Path, entity and character map come from the effect, but an animation that the preview
        // names itself wins.
        if (preview.animationName.empty()) preview.animationName = effect->start.name;
    }
    if (preview.scmlPath.empty()) return false;
    animatable_.InitUiEntity(*animationRoot_, preview.scmlPath, preview.entityName, false);
    animatable_.ApplyCharacterMap(preview.characterMapName);
    animatable_.SetAnimationLocalPosition(preview.offset.x, preview.offset.y, 0);
    animationRoot_->SetLocalScale(Engine::Vec3(preview.scale));
    animatable_.PlayAnimation(preview.animationName, true);
    return true;
}

void SpellUiView::Fields(Engine::FieldReader& f) { f("animationRoot", animationRoot_); }

}  // namespace Qarn
