/*
 * Keeps a list of the enabled holders, which enter and leave it by themselves, and searches it by
 * name. FindVisible also tests with a simulated touch whether the player could reach the object.
 */
#include "ui/kit/UIObjectIdHolder.h"

#include <algorithm>
#include <vector>

#include "engine/Screen.h"
#include "engine/input/Touches.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/RectTransform.h"

namespace Qarn {

ENGINE_COMPONENT(UIObjectIdHolder);

namespace {

// The active ones, the oldest first.
std::vector<UIObjectIdHolder*> holders;

}  // namespace

UIObjectIdHolder* UIObjectIdHolder::Find(const std::string& id) {
    const auto found = std::ranges::find(holders, id, &UIObjectIdHolder::Id);
    return found == holders.end() ? nullptr : *found;
}

// What takes no touches itself, such as a text, only has to be on the screen.
static bool IsCovered(const Engine::SceneObject& object) {
    const Engine::Rect canvas = Engine::Canvas::Area();
    const Engine::Vec2 center = object.GetRectTransform().WorldBounds().Center();
    if (!canvas.Contains(center)) return true;
    // The touch is looked up in screen coordinates, so the center is first made a share of the
    // canvas: a point in its middle becomes half the screen's size.
    const Engine::SceneObject* touched =
        Engine::Touches::ObjectAt((center - canvas.min) / canvas.Size() * Engine::Screen::Size());
    // The touch may land on a part of the object, or on something that contains it, such as the
    // button around a text.
    if (touched && (touched->IsChildOf(object) || object.IsChildOf(*touched))) return false;
    return std::ranges::any_of(object.GetAllInChildren<Engine::Graphic>(), &Engine::Graphic::TakesTouches);
}

UIObjectIdHolder* UIObjectIdHolder::FindVisible(const std::string& id) {
    // A covered holder is passed over, so a later one with the same name can still be found.
    const auto found = std::ranges::find_if(
        holders, [&](const UIObjectIdHolder* holder) { return holder->Id() == id && !IsCovered(holder->Object()); });
    return found == holders.end() ? nullptr : *found;
}

// An object that is switched off and on again goes to the end, behind others of its name.
void UIObjectIdHolder::OnEnable() { holders.push_back(this); }

void UIObjectIdHolder::OnDisable() { std::erase(holders, this); }

void UIObjectIdHolder::Fields(Engine::FieldReader& f) { f("id", id_); }

void UIObjectIdUtils::AddHolderWithId(Engine::SceneObject& object, const std::string& id) {
    auto* holder = object.Get<UIObjectIdHolder>();
    if (!holder) holder = &object.Add<UIObjectIdHolder>();
    // The list holds the holders and not their names, so a name set after the holder was enabled
    // is found too.
    holder->id_ = id;
}

}  // namespace Qarn
