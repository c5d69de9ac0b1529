/*
 * Runs a short battle with frames of known length and checks the frame rates in the popup that
 * appears at its end.
 */
#include "battle/FpsAutoLogger.h"

#include <gmock/gmock.h>

#include "combat/BattleEvents.h"
#include "engine/App.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "shell/GlobalNotifier.h"
#include "support/Await.h"
#include "ui/PopupManager.h"

namespace Qarn {
namespace {

TEST(FpsAutoLogger, ShowsTheFrameRateOfABattle) {
    Engine::App app;
    Engine::Await(app, Engine::Scenes::Load("Bootstrap"));
    Engine::SceneObject::Create().Add<FpsAutoLogger>();
    GlobalNotifier::Instance().Trigger(BattleStartEvent());
    // These are 7.5 seconds at 4 FPS, and the next frame runs at 10. The average is that of a 5
    // second span: all 31 frames in 7.6 seconds would give 4.1.
    for (int i = 0; i < 30; ++i) app.Step(0.25f);
    app.Step(0.1f);
    GlobalNotifier::Instance().Trigger(BattleEndEvent());
    const Engine::SceneObject& popup = *UI::PopupManager::Instance()->GetPopupsHolder().Children().at(0);
    EXPECT_THAT(popup.Part<Engine::Label>("Message").Text(),
                testing::HasSubstr("every 5 seconds\nMin FPS: 4.0\nMax FPS: 10.0\n  Avg FPS: 4.0"));
}

}  // namespace
}  // namespace Qarn
