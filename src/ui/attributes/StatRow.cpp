/*
 * Puts a StatLine into the parts of a row and opens its tooltip on a tap. Draw keeps the line, and
 * the tap handler reads it from there, so a row that is drawn again explains its newest content.
 */
#include "ui/attributes/StatRow.h"

#include <utility>

#include "engine/draw/gpu/Material.h"
#include "engine/files/Assets.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "framework/extensions/EngineExtensions.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::SceneObject;

ENGINE_COMPONENT(StatRow);

namespace {

Engine::Sprite FindIcon(const std::string& name) {
    const Engine::Sprite icon = Engine::Sprite::Find("attributes/" + name);
    // Icons of attributes take precedence, and a name not found there is looked up among the
    // general ones of the interface.
    return icon ? icon : Engine::Sprite::Find("ui/" + name);
}

}  // namespace

void StatRow::OnCreate() {
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) {
        // A line without a tooltip title doesn't react to taps.
        if (line_.tooltipTitle.text.empty()) return;
        UI::TooltipManager::Instance()->OpenTooltipLayout(
            UI::RawTextMessageConfig{line_.tooltipTitle, line_.tooltipText}, Object().GetRectTransform());
    });
}

void StatRow::Draw(StatLine line) {
    line_ = std::move(line);
    auto& icon = Part<Engine::Image>("Icon");
    icon.SetSprite(FindIcon(line_.icon));
    // Passing null for an unlocked line also takes the grey away if the row was locked before.
    icon.SetMaterial(line_.isLocked ? Engine::Assets::Find<Engine::Material>("grey") : nullptr);
    const auto show = [this](const char* name, const Engine::Markup& text) -> Engine::Label& {
        SceneObject& object = Part(name);
        // Hides a part without text, and returns the label so that the caller can go on to colour
        // it.
        object.SetActive(!text.text.empty());
        object.Require<Engine::Label>().SetMarkup(text.text);
        return object.Require<Engine::Label>();
    };
    show("Title", line_.title);
    show("Text", line_.text);
    show("Number", line_.value);
    show("Next", line_.next)
        .SetColor(line_.isImproved ? Engine::Color{0.2f, 0.5f, 0.18f, 1} : Engine::Color{0.24f, 0.14f, 0.25f, 1});
    // The arrow leads to the next value, so both appear together.
    Object().Find("Arrow")->SetActive(!line_.next.text.empty());
}

}  // namespace Qarn
