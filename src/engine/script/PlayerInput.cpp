/*
 * Acts as the player's fingers: it looks up objects by path among the active ones, works out where
 * they are on the screen, and passes presses, moves and releases to Touches. PointOf repeats the
 * lookup once per frame until it succeeds or time runs out, and Move then holds or slides fingers
 * between the points. No object pointer is kept across a co_await, since objects may be gone by
 * the next frame. Points have y upwards here; PointOf and ListControls convert from and to
 * screenshot coordinates.
 */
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
#include "engine/base/Random.h"
#include "engine/base/Rect.h"
#include "engine/draw/Camera.h"
#include "engine/draw/RendererGroup.h"
#include "engine/input/Touch.h"
#include "engine/input/TouchesState.h"
#include "engine/scene/Scene.h"
#include "engine/text/Label.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

namespace {

// PointOf and WaitForText each count this from their own start, so a drag between two objects can
// wait twice as long before its finger goes down.
constexpr double Timeout = 10;  // seconds

enum class Purpose { Touching, Pointing };

// Adds an object before its children. An inactive one ends the walk, since everything below it is
// inactive too.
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

// The path may leave out objects between those that it names, so that a changed layout doesn't break scripts.
bool MatchesPath(const SceneObject& object, std::string_view path) {
    // For "Shop/Yes" and a tree of Shop, Window and Yes: Yes fits, Window doesn't fit "Shop", then
    // Shop does and no names are left. A parent that fits by name but fails further up doesn't end
    // the search, as a higher one may still fit.
    const auto [parents, name] = SplitPath(path);
    if (object.Name() != name) return false;
    if (parents.empty()) return true;
    for (const SceneObject* parent = object.Parent(); parent; parent = parent->Parent()) {
        if (MatchesPath(*parent, parents)) return true;
    }
    return false;
}

std::vector<SceneObject*> FindObjects(std::string_view path) {
    std::vector<SceneObject*> objects = ActiveObjects();
    std::erase_if(objects, [&](SceneObject* object) { return !MatchesPath(*object, path); });
    return objects;
}

// Names as many of the parents as it takes to tell the object from others, or none if its siblings have the same name.
std::string ShortestPath(const SceneObject& object) {
    // With a Yes in both Shop and Menu, "Yes" finds two objects but "Shop/Yes" only one, so that
    // is returned. Each path is tested before the next parent is added, which leaves the one with
    // the root's name to the last line.
    std::string path = object.Name();
    for (const SceneObject* parent = object.Parent(); parent; parent = parent->Parent()) {
        if (FindObjects(path).size() == 1) return path;
        path = fmt::format("{}/{}", parent->Name(), path);
    }
    return FindObjects(path).size() == 1 ? path : object.Name();
}

bool IsOnScreen(const Vec2& point) { return Rect{{0, 0}, Screen::Size()}.Contains(point); }

// The layer that counts for cameras: that of the outermost TreeGroup, such as a canvas.
int LayerOf(const SceneObject& object) {
    int layer = object.Layer();
    // Doesn't stop at the first TreeGroup, so that one further out replaces its layer.
    for (const SceneObject* parent = &object; parent; parent = parent->Parent()) {
        if (parent->Get<TreeGroup>()) layer = parent->Layer();
    }
    return layer;
}

// Whether its size or that of a parent is zero.
bool IsShrunk(const SceneObject& object) {
    return object.LocalScale().x == 0 || (object.Parent() && IsShrunk(*object.Parent()));
}

// Screen position of the object's centre. None if no camera shows it.
std::optional<Vec2> OnScreen(const SceneObject& object) {
    if (IsShrunk(object)) return {};
    const Vec2 center =
        object.HasRectTransform() ? object.GetRectTransform().WorldBounds().Center() : Vec2(object.Position());
    const int layer = LayerOf(object);
    // Takes the last camera that draws this layer and has the point on the screen. Those with a
    // target are skipped, as their picture doesn't go directly to the screen.
    for (Camera* camera : Camera::All() | std::views::reverse) {
        if (camera->GetTarget() || !camera->Layers().Has(layer)) continue;
        const Vec2 point = camera->WorldToScreen(center);
        if (IsOnScreen(point)) return point;
    }
    return {};
}

// Whether a touch at this point reaches the object. Always true for objects that don't receive touches, which are only
// used as a position.
bool CanBeTouched(const SceneObject& object, const Vec2& point) {
    const bool takesTouches = std::ranges::any_of(object.GetAll<Graphic>(), &Graphic::TakesTouches);
    const SceneObject* touched = Touches::ObjectAt(point);
    // A hit on something below the object counts too, such as an icon on a button.
    return !takesTouches || (touched && touched->IsChildOf(object));
}

std::optional<Vec2> Find(std::string_view path, Purpose purpose) {
    // Goes on after a match that is covered or off the screen, because a later one with the same
    // name may be usable.
    for (SceneObject* object : FindObjects(path)) {
        const auto point = OnScreen(*object);
        if (point && (purpose == Purpose::Pointing || CanBeTouched(*object, *point))) return point;
    }
    return {};
}

std::string DescribeProblem(std::string_view path) {
    const auto objects = FindObjects(path);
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

Promise<Vec2> PointOf(TouchPoint target, Purpose purpose) {
    // Aims at the middle of the pixel and flips y: on a screen 720 high, (10, 20) becomes (10.5,
    // 699.5). Whether it is on the screen is checked in Move.
    if (target.object.empty()) co_return Vec2(target.point.x + 0.5f, Screen::Size().y - target.point.y - 0.5f);
    const double end = Time::RealNow() + Timeout;
    while (true) {
        if (const auto point = Find(target.object, purpose)) co_return *point;
        if (Time::RealNow() >= end) throw std::runtime_error(DescribeProblem(target.object));
        co_await EndOfFrame();
    }
}

struct Movement {
    Vec2 from, to;
};

int FirstFreeFinger() {
    int finger = 0;
    // One above the highest finger in use, not the first gap: with 0 and 2 down it is 3. All
    // numbers from there on are free, which Move needs for several fingers in a row.
    for (const auto& touch : Touches::State::Instance().touches) finger = std::max(finger, touch->Finger() + 1);
    return finger;
}

// Moves several fingers at the same time.
Promise<> Move(std::vector<Movement> movements, float seconds, bool release = true) {
    // Checks all points before the first press, so that a bad one leaves no finger down.
    for (const Movement& movement : movements) {
        if (!IsOnScreen(movement.from) || !IsOnScreen(movement.to))
            throw std::runtime_error("that is outside of the screen");
    }
    const int first = FirstFreeFinger(), count = static_cast<int>(movements.size());
    for (int i = 0; i < count; ++i) Touches::Press(first + i, movements[i].from);
    const double start = Time::RealNow();
    for (float part = 0; part < 1;) {
        co_await EndOfFrame();
        // Depends on the time passed, not on the number of frames: 0.15 of 0.3 seconds gives 0.5.
        // The limit of 1 ends the loop with the fingers exactly at `to`.
        part = std::min(1.0f, static_cast<float>(Time::RealNow() - start) / seconds);
        for (int i = 0; i < count; ++i) {
            Touches::Move(first + i, glm::mix(movements[i].from, movements[i].to, part));
        }
    }
    for (int i = 0; release && i < count; ++i) Touches::Release(first + i);
}

}  // namespace

Promise<> PlayerInput::Touch(TouchPoint target, float seconds) {
    const Vec2 point = co_await PointOf(std::move(target), Purpose::Touching);
    std::vector<Movement> movements{{point, point}};
    co_await Move(std::move(movements), seconds);
}

Promise<> PlayerInput::Drag(TouchPoint from, TouchPoint to, float seconds, bool release) {
    const Vec2 start = co_await PointOf(std::move(from), Purpose::Touching);
    // The end may be covered, as only the press has to reach its object. Both points are fixed
    // before the press and don't follow objects that move later.
    const Vec2 end = co_await PointOf(std::move(to), Purpose::Pointing);
    std::vector<Movement> movements{{start, end}};
    co_await Move(std::move(movements), seconds, release);
}

Promise<> PlayerInput::TouchAnywhere(float seconds, int seed) {
    constexpr float Duration = 0.2f;
    Random random(seed);
    const auto somewhere = [&random] {
        // Declared one after the other to fix which is drawn first. As arguments of one call their
        // order would be up to the compiler, and a seed could give other points.
        const float x = random.Float(), y = random.Float();
        return Vec2(x, y) * (Screen::Size() - Vec2(1));
    };
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end;) {
        const Vec2 from = somewhere();
        const bool isDrag = random.Next(4) == 0;
        std::vector<Movement> movements{{from, isDrag ? somewhere() : from}};
        co_await Move(std::move(movements), Duration);
    }
}

void PlayerInput::Release() {
    for (const auto& touch : Touches::State::Instance().touches) Touches::Release(touch->Finger());
}

Promise<> PlayerInput::Pinch(TouchPoint center, float from, float to, float seconds) {
    const Vec2 point = co_await PointOf(std::move(center), Purpose::Touching);
    // Each finger is half the distance from the centre: from 100 to 40, they go from 50 to 20
    // pixels on either side.
    const Vec2 start(from / 2, 0), end(to / 2, 0);
    std::vector<Movement> movements{{point - start, point - end}, {point + start, point + end}};
    co_await Move(std::move(movements), seconds);
}

bool PlayerInput::CanTouch(const std::string& object) { return Find(object, Purpose::Touching).has_value(); }

std::string PlayerInput::ListControls() {
    std::string lines;
    for (SceneObject* object : ActiveObjects()) {
        const auto point = object->Get<TouchTarget>() ? OnScreen(*object) : std::nullopt;
        const SceneObject* touched = point ? Touches::ObjectAt(*point) : nullptr;
        // Stricter than CanBeTouched: a control is also left out if a touch at its centre would
        // hit nothing.
        if (!touched || !touched->IsChildOf(*object)) continue;
        const Label* label = object->GetInChildren<Label>();
        lines += fmt::format("{} ({:.0f} {:.0f}) {}\n", ShortestPath(*object), point->x, Screen::Size().y - point->y,
                             label ? label->Text() : "");
    }
    return lines;
}

Promise<> PlayerInput::WaitFor(std::string object) {
    TouchPoint target{.object = std::move(object)};
    co_await PointOf(std::move(target), Purpose::Pointing);
}

Promise<> PlayerInput::WaitForText(std::string object, std::string text) {
    const double end = Time::RealNow() + Timeout;
    while (true) {
        // Starts empty in each round, so that an error quotes the text of the latest frame. While
        // empty it equals no text, not even an empty one.
        std::optional<std::string> shown;
        for (const SceneObject* found : FindObjects(object)) {
            if (const Label* label = found->Get<Label>()) shown = label->Text();
            if (shown == text) co_return;
        }
        if (Time::RealNow() >= end) {
            throw std::runtime_error(shown ? fmt::format("'{}' shows '{}', not '{}'", object, *shown, text)
                                           : DescribeProblem(object));
        }
        co_await EndOfFrame();
    }
}

}  // namespace Engine
