/*
 * Picks a random hint from those that the player knows and that aren't obsolete, then fills the
 * text, the icon and the loading label. Init does the choice and passes the result, or null, to
 * InitWithHint, which can also be called directly with a given hint.
 */
#include "levels/hints/LoadingScreenHint.h"

#include "engine/base/Chance.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "levels/hints/HintManager.h"
#include "localization/LocRichText.h"
#include "shell/GameManager.h"

namespace Qarn {

ENGINE_COMPONENT(LoadingScreenHint);

namespace {

constexpr const char* RESURRECT_HINT_ID = "resurrect";

}  // namespace

void LoadingScreenHint::Init(const Engine::OrderedSet<std::string>& knownHintIds, int campaignStars,
                             bool showLoadingText) {
    std::vector<const Hint*> hints = GameManager::Instance()->HintManager()->GetKnownHints(&knownHintIds);
    // With obsolete 40, the hint still appears at 40 stars and drops out at 41.
    std::erase_if(hints, [&](const Hint* hint) { return hint->obsolete != 0 && hint->obsolete < campaignStars; });
    // Hidden first, because InitWithHint returns early for null and would otherwise leave the box
    // as it was.
    hintBox_->SetActive(false);
    const int count = static_cast<int>(hints.size());
    InitWithHint(count > 0 ? hints[Engine::Chance::Range(0, count)] : nullptr, showLoadingText);
}

void LoadingScreenHint::InitWithHint(const Hint* hint, bool showLoadingText) {
    loadingText_->SetActive(showLoadingText);
    iconParent_->SetActive(hint && hint->attributeSpriteName);
    if (!hint) return;
    if (hint->attributeSpriteName) {
        iconImage_->SetSprite(GetAttributeSprite(*hint->attributeSpriteName, hint->hintId));
        iconImage_->SetNativeSize();
    }
    if (hint->textKey) hintsText_->SetTextKey(*hint->textKey);
    hintBox_->SetActive(true);
}

Engine::Sprite LoadingScreenHint::GetAttributeSprite(const std::string& name, const std::string& hintId) const {
    // This one hint takes its icon from a field of its own and ignores the name. It still needs
    // some attribute sprite name, or InitWithHint doesn't ask for an icon.
    return hintId == RESURRECT_HINT_ID ? crystalsSprite_ : attributeSpriteSheet_->GetSprite(name);
}

void LoadingScreenHint::Fields(Engine::FieldReader& f) {
    f("attributeSpriteSheet", attributeSpriteSheet_)("crystalsSprite", crystalsSprite_)("hintBox", hintBox_);
    f("loadingText", loadingText_)("iconParent", iconParent_)("iconImage", iconImage_)("hintsText", hintsText_);
}

}  // namespace Qarn
