/*
 * Checks tasks that combine others, in sequence or in parallel, and tasks that fade, destroy or
 * load. WithLog makes each task write letters to a string, so one expectation shows the order of
 * starts, ends and cancellations. The group tests mostly go through Pass, which runs one scheduler
 * pass and empties the log; others call UpdateTask directly to see how much time was used.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "framework/tasks/EngineMainScheduler.h"
#include "framework/tasks/ParallelTask.h"
#include "framework/tasks/SequenceTask.h"
#include "framework/tasks/TaskDestroySceneObject.h"
#include "framework/tasks/TaskFade.h"
#include "framework/tasks/TaskLoadNewScene.h"
#include "framework/tasks/TaskWait.h"
#include "support/Await.h"
#include "support/TemporaryFolder.h"

namespace Brimwick {
namespace {

using Engine::SceneObject;

// Makes a task log its name when it starts, '!' when it is cancelled, and its name in capitals when it ends.
template <class Task>
std::shared_ptr<Task> WithLog(std::string& log, char name, std::shared_ptr<Task> task) {
    task->signal_started_.Add([&log, name](BWTask&) { log += name; });
    task->signal_canceled_.Add([&log](BWTask&) { log += '!'; });
    task->signal_ended_.Add([&log, name](BWTask&) { log += static_cast<char>(std::toupper(name)); });
    return task;
}

class TaskGroupTest : public testing::Test {
protected:
    std::string Pass(float dt) {
        scheduler->RunTasks(dt);
        return std::exchange(log, "");
    }
    auto Wait(char name, double seconds) { return WithLog(log, name, std::make_shared<TaskWait>(seconds)); }

    // Being global, it is the one that StartTask uses when no scheduler is named.
    std::shared_ptr<Scheduler> scheduler = Scheduler::CreateGlobalScheduler();
    std::string log;
};

TEST_F(TaskGroupTest, ASequencePassesTheRestOfAStepToTheNextTask) {
    auto sequence = Wait('a', 1) + std::make_shared<TaskNothing>() + Wait('b', 1);
    // The first wait uses 1 second, TaskNothing none, and the second wait the remaining 0.5. It
    // then needs just 0.5 of the next 0.75, and the sequence reports that as used.
    EXPECT_EQ(sequence->UpdateTask({1.5f}).GetUsedDtSlice(), 1.5f);
    EXPECT_EQ(log, "aAb");
    const TickOutput end = sequence->UpdateTask({0.75f});
    EXPECT_TRUE(end.IsDone());
    EXPECT_EQ(end.GetUsedDtSlice(), 0.5f);
    EXPECT_EQ(log, "aAbBB") << "the last task ends again with the sequence";
    // A sequence without tasks uses no time.
    EXPECT_EQ(SequenceTask().UpdateTask({1}).GetUsedDtSlice(), 0);
}

TEST_F(TaskGroupTest, ACancelledSequenceCancelsItsCurrentTask) {
    auto sequence = WithLog(log, 's', Wait('a', 1) + Wait('b', 1) + Wait('c', 1));
    sequence->StartTask();
    EXPECT_EQ(Pass(1.5f), "saAb");
    BWTask::CancelAndReset(sequence);
    // The wait in progress ends together with the sequence, and c does not start.
    EXPECT_EQ(Pass(1), "!BS");
    EXPECT_EQ(Pass(9), "");
}

TEST_F(TaskGroupTest, AGroupLastsAsLongAsItsLongestTask) {
    const auto broken = std::make_shared<TaskCall>([] { throw std::runtime_error("no luck"); });
    auto group = WithLog(log, 'g', std::make_shared<ParallelTask>() | Wait('a', 2) | broken | Wait('b', 1));
    group->StartTask();
    // The group starts its tasks through the scheduler, so they begin in the next pass and these 9
    // seconds do not count for them.
    EXPECT_EQ(Pass(9), "g");
    EXPECT_EQ(Pass(1), "abB");
    EXPECT_EQ(Pass(1), "A");
    // The wait for 2 seconds ended in the pass before, but the group notices in this one. The
    // broken task threw and does not hold it up.
    EXPECT_EQ(Pass(1), "ABG") << "all tasks end again with the group";
}

TEST_F(TaskGroupTest, ACancelledGroupCancelsItsTasks) {
    auto group = WithLog(log, 'g', std::make_shared<ParallelTask>() | Wait('a', 9) | Wait('b', 1));
    group->StartTask();
    Pass(0);
    EXPECT_EQ(Pass(1), "abB");
    BWTask::CancelAndReset(group);
    // The group is cancelled first and ends with both its tasks. Then a, which was still running,
    // gets its own cancellation; b had finished and gets none.
    EXPECT_EQ(Pass(1), "!ABG!A");
    EXPECT_EQ(Pass(9), "");
}

TEST(TaskFade, FadesUntilTheGraphicIsDestroyed) {
    Engine::App app;
    auto& paint = SceneObject::Create("paint").Add<Engine::SpriteRenderer>();
    paint.SetColor({1, 0, 1, 1});
    const auto fade = TaskFade::FadeOut(paint, 0.5f), endless = TaskFade::FadeIn(paint, 1e9f);
    // No scheduler runs these tasks, so their state has to be set by hand before they are updated.
    for (auto& task : {fade, endless}) task->InternalSetState(TaskState::Started);
    EXPECT_FALSE(fade->UpdateTask({0.25f}).IsDone());
    // Half of the 0.5 seconds has passed. The fade goes to transparent white, so green rises from
    // 0 to 0.5 while alpha falls.
    EXPECT_EQ(paint.GetColor(), (Engine::Color{1, 0.5f, 1, 0.5f}));
    // In total 0.55 seconds, past the end, yet the colour stops exactly at its target.
    EXPECT_TRUE(fade->UpdateTask({0.3f}).IsDone());
    EXPECT_EQ(paint.GetColor(), (Engine::Color{1, 1, 1, 0}));

    EXPECT_FALSE(endless->UpdateTask({1}).IsDone());
    TaskDestroySceneObject destroy(paint.Object());
    EXPECT_TRUE(destroy.UpdateTask({0}).IsDone());
    // The object goes away at the end of this frame. Afterwards the endless fade is done instead
    // of touching it, and destroying it again is done as well.
    app.Step(0.1f);
    EXPECT_TRUE(endless->UpdateTask({1}).IsDone());
    EXPECT_TRUE(destroy.UpdateTask({0}).IsDone());
}

TEST(TaskLoadNewScene, IsDoneWhenTheSceneIsActive) {
    const Engine::TemporaryFolder content;
    content.Write("scenes/Lobby.xml", "<scene/>");
    Engine::App app({.contentFolder = content.Path()});
    // Must come before StartTask, which needs a current scheduler; stepping the app then drives
    // the task.
    SceneObject::Create("Scheduler").Add<EngineMainScheduler>();
    const auto load = std::make_shared<TaskLoadNewScene>("Lobby", Engine::LoadMode::Additive);
    load->StartTask();
    Engine::StepWhile(app, [&] { return load->GetState() != TaskState::Stopped; });
    // The scene is loaded additively, yet it is the active one by the time the task has stopped.
    EXPECT_EQ(Engine::Scenes::Active().Name(), "Lobby");
}

}  // namespace
}  // namespace Brimwick
