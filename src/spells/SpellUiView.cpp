#include "spells/SpellUiView.h"

#include "cards/Card.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "shell/GameManager.h"
#include "spells/SpellType.h"
#include "spells/effects/EffectManager.h"

namespace Qarn {

ENGINE_COMPONENT(SpellUiView);

void SpellUiView::Init(const Card& card) {
    animatable_.Clear();
    const ISpell* spell = card.GetSpellType()->handler.get();
    const SpellPreview preview = spell ? spell->Preview() : SpellPreview();
    const EffectData* effect = GameManager::Instance()->EffectManager()->GetEffectData(preview.effectName);
    if (!effect || effect->scmlPath.empty()) return;
    animatable_.InitUiEntity(*animationRoot_, effect->scmlPath, effect->entityName);
    animatable_.SetAnimationLocalPosition(preview.offset.x, preview.offset.y, 0);
    animatable_.PlayAnimation(preview.animationName.empty() ? effect->start.name : preview.animationName, true);
}

void SpellUiView::Fields(Engine::FieldReader& f) { f("animationRoot", animationRoot_); }

}  // namespace Qarn
