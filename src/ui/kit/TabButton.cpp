/*
 * Connects a toggle, its page and a badge. The toggle knows the page, the page's MenuSection says
 * whether the tab is shown and which number it has, and DrawSection carries both over to the tab.
 */
#include "ui/kit/TabButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Toggle.h"
#include "framework/extensions/EngineExtensions.h"
#include "ui/kit/MenuSection.h"
#include "ui/kit/RedBadge.h"

namespace Qarn::UI {

ENGINE_COMPONENT(TabButton);

void TabButton::SetActive(bool isActive) { Object().Require<Engine::Toggle>().SetOn(isActive); }

// A tab has its icon and its title twice, for both states.
void TabButton::SetIcon(const Engine::Sprite& sprite) {
    for (const char* state : {"Plain", "Lit"}) {
        // A tab without icons is left as it is, whereas the text in SetTitle is required in both
        // states.
        if (const auto* icon = Object().Find(state)->FindPart("Icon")) icon->Require<Engine::Image>().SetSprite(sprite);
    }
}

void TabButton::SetTitle(const std::string& titleKey) {
    for (const char* state : {"Plain", "Lit"}) Object().Find(state)->Part<Engine::Label>("Text").SetKey({titleKey});
}

void TabButton::SetRedBadge(int count) {
    // Kept apart from the badge, so that BadgeCount can be asked without reading the label.
    badgeCount_ = count;
    Part<RedBadge>("Badge").Draw(count);
}

MenuSection* TabButton::Section() const {
    const Engine::SceneObject* page = Object().Require<Engine::Toggle>().Page();
    return page ? page->Get<MenuSection>() : nullptr;
}

void TabButton::DrawSection() {
    // Needs a page with a MenuSection: for other tabs Section returns null.
    const MenuSection& section = *Section();
    Object().SetActive(section.IsAvailable());
    SetRedBadge(section.CountBadge());
}

void TabButton::Fields(Engine::FieldReader& f) { f.Operation("Open", &TabButton::Open); }

}  // namespace Qarn::UI
