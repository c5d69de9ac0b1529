/*
 * Turns a click on the object's button into a tooltip beside it: Fields reads the title and text
 * keys, and the handler that OnCreate adds passes them to the shared TooltipManager at each click.
 */
#include "ui/tooltips/TooltipButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn::UI {

ENGINE_COMPONENT(TooltipButton);

void TooltipButton::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        TooltipManager::Instance()->OpenTooltipLayout(TextMessageConfig{{title_.name}, {text_.name}},
                                                      Object().GetRectTransform());
    });
}

void TooltipButton::Fields(Engine::FieldReader& f) { f("title", title_)("text", text_); }

}  // namespace Qarn::UI
