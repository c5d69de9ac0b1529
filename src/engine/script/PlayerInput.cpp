#include "engine/script/PlayerInput.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <ranges>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Screen.h"
#include "engine/Time.h"
#include "engine/async/Routine.h"
#include "engine/base/Names.h"
#include "engine/base/Rect.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RendererGroup.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

namespace {

constexpr double Timeout = 10;  // seconds

enum class For { Touching, Pointing };

void AddActive(SceneObject& object, std::vector<SceneObject*>& all) {
    if (!object.IsActive()) return;
    all.push_back(&object);
    for (auto& child : object.Children()) AddActive(*child, all);
}

std::vector<SceneObject*> ActiveObjects() {
    std::vector<SceneObject*> all;
    for (auto& scene : Scenes::All()) {
        for (auto& root : scene->Roots()) AddActive(*root, all);
    }
    return all;
}

// Other objects may stand between those that the path names, so that a changed layout doesn't change the path.
bool IsCalled(const SceneObject& object, std::string_view path) {
    const auto [parents, name] = SplitPath(path);
    if (object.Name() != name) return false;
    if (parents.empty()) return true;
    for (const SceneObject* above = object.Parent(); above; above = above->Parent()) {
        if (IsCalled(*above, parents)) return true;
    }
    return false;
}

std::vector<SceneObject*> ObjectsCalled(std::string_view path) {
    std::vector<SceneObject*> objects = ActiveObjects();
    std::erase_if(objects, [&](SceneObject* object) { return !IsCalled(*object, path); });
    return objects;
}

bool IsOnScreen(const Vec2& point) { return Rect{{0, 0}, Screen::Size()}.Contains(point); }

// That of the outermost group that it is drawn with, such as a canvas.
int LayerOf(const SceneObject& object) {
    int layer = object.Layer();
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        if (above->Get<TreeGroup>()) layer = above->Layer();
    }
    return layer;
}

// None if no camera shows it.
std::optional<Vec2> OnScreen(const SceneObject& object) {
    const Vec2 middle =
        object.HasRectTransform() ? object.GetRectTransform().WorldBounds().Center() : Vec2(object.Position());
    const int layer = LayerOf(object);
    for (Camera* camera : Camera::All() | std::views::reverse) {
        if (camera->GetTarget() || !camera->Layers().Has(layer)) continue;
        const Vec2 point = camera->WorldToScreen(middle);
        if (IsOnScreen(point)) return point;
    }
    return {};
}

// What takes no touches itself is only a place to point at.
bool IsWithinReach(const SceneObject& object, const Vec2& point) {
    const bool takesTouches = std::ranges::any_of(object.GetAll<Graphic>(), &Graphic::TakesTouches);
    const SceneObject* touched = Touches::ObjectAt(point);
    return !takesTouches || (touched && touched->IsChildOf(object));
}

std::optional<Vec2> Find(std::string_view path, For purpose) {
    for (SceneObject* object : ObjectsCalled(path)) {
        const auto point = OnScreen(*object);
        if (point && (purpose == For::Pointing || IsWithinReach(*object, *point))) return point;
    }
    return {};
}

std::string WhyNot(std::string_view path) {
    const auto objects = ObjectsCalled(path);
    if (objects.empty()) {
        std::vector<std::string_view> names;
        for (const SceneObject* object : ActiveObjects()) names.push_back(object->Name());
        return UnknownNameMessage("object", path, names);
    }
    const auto point = OnScreen(*objects.front());
    if (!point) return fmt::format("'{}' is outside of the screen", path);
    const SceneObject* touched = Touches::ObjectAt(*point);
    return fmt::format("a finger on '{}' would touch {}", path, touched ? "'" + touched->Name() + "'" : "nothing");
}

Promise<Vec2> PointOf(TouchPoint target, For purpose) {
    if (target.object.empty()) co_return Vec2(target.point.x + 0.5f, Screen::Size().y - target.point.y - 0.5f);
    const double end = Time::RealNow() + Timeout;
    while (true) {
        if (const auto point = Find(target.object, purpose)) co_return *point;
        if (Time::RealNow() >= end) throw std::runtime_error(WhyNot(target.object));
        co_await EndOfFrame();
    }
}

struct Movement {
    Vec2 from, to;
};

// Each finger goes its way.
Promise<> Move(std::vector<Movement> movements, float seconds) {
    for (const Movement& movement : movements) {
        if (!IsOnScreen(movement.from) || !IsOnScreen(movement.to))
            throw std::runtime_error("that is outside of the screen");
    }
    const int count = static_cast<int>(movements.size());
    for (int finger = 0; finger < count; ++finger) Touches::Press(finger, movements[finger].from);
    const double start = Time::RealNow();
    for (float part = 0; part < 1;) {
        co_await EndOfFrame();
        part = std::min(1.0f, static_cast<float>(Time::RealNow() - start) / seconds);
        for (int finger = 0; finger < count; ++finger) {
            Touches::Move(finger, glm::mix(movements[finger].from, movements[finger].to, part));
        }
    }
    for (int finger = 0; finger < count; ++finger) Touches::Release(finger);
}

}  // namespace

Promise<> PlayerInput::Touch(TouchPoint target, float seconds) {
    const Vec2 point = co_await PointOf(std::move(target), For::Touching);
    std::vector<Movement> movements{{point, point}};
    co_await Move(std::move(movements), seconds);
}

Promise<> PlayerInput::Drag(TouchPoint from, TouchPoint to, float seconds) {
    const Vec2 start = co_await PointOf(std::move(from), For::Touching);
    const Vec2 end = co_await PointOf(std::move(to), For::Pointing);
    std::vector<Movement> movements{{start, end}};
    co_await Move(std::move(movements), seconds);
}

Promise<> PlayerInput::Pinch(TouchPoint middle, float from, float to, float seconds) {
    const Vec2 point = co_await PointOf(std::move(middle), For::Touching);
    const Vec2 start(from / 2, 0), end(to / 2, 0);
    std::vector<Movement> movements{{point - start, point - end}, {point + start, point + end}};
    co_await Move(std::move(movements), seconds);
}

Promise<> PlayerInput::WaitFor(std::string object) {
    TouchPoint target{.object = std::move(object)};
    co_await PointOf(std::move(target), For::Pointing);
}

}  // namespace Engine
