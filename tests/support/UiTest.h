#pragma once

#include <gtest/gtest.h>

#include <string>
#include <string_view>

#include "engine/App.h"
#include "engine/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/templates/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/TemporaryFolder.h"

namespace Engine {

// Base class of UI tests: a canvas where one unit is one pixel and (0, 0) is the centre of the screen, and functions
// that simulate touches.
class UiTest : public testing::Test {
protected:
    UiTest() {
        Screen::Set(2000, 1536);
        SceneObject::Create("camera").Add<Camera>().SetSize(768);
        canvas_.Add<Canvas>();
    }

    // Creates an object on the canvas from a template's XML.
    SceneObject& Make(std::string_view xml) {
        const std::string name = "Made" + std::to_string(++made_);
        content_.Write("templates/" + name + ".xml", xml);
        return Instantiate(Template::Require(name), &canvas_);
    }

    static Vec2 OnScreen(const Vec2& point) { return point + Vec2(1000, 768); }
    static Vec2 CenterOf(const SceneObject& object) { return object.GetRectTransform().WorldBounds().Center(); }

    void Press(const Vec2& point, int finger = 0) {
        Touches::Press(finger, OnScreen(point));
        Step();
    }
    void MoveTo(const Vec2& point, int finger = 0) {
        Touches::Move(finger, OnScreen(point));
        Step();
    }
    void Release(int finger = 0) {
        Touches::Release(finger);
        Step();
    }
    void Tap(const Vec2& point) {
        Press(point);
        Release();
    }
    void Tap(const SceneObject& object) { Tap(CenterOf(object)); }
    void Step(float seconds = 0.02f) { app_.Step(seconds); }
    void Wait(float seconds) {
        for (float time = 0; time < seconds; time += 0.02f) Step();
    }

    TemporaryFolder content_;
    App app_{{.contentFolder = content_.Path()}};
    SceneObject& canvas_ = SceneObject::Create("canvas");
    int made_ = 0;
};

}  // namespace Engine
