/*
 * Checks the state machine and the promises that can delay its transitions. The builder from In()
 * attaches actions and events to a state, Initialize enters the first state, and FireEvent runs a
 * transition: its own actions, the exit actions, then after the awaited promises the awaited
 * actions and the entry actions. The fixture's log notes the current state beside each word, which
 * shows when the state changes.
 */
#include "framework/fsm/FiniteStateMachine.h"

#include <gmock/gmock.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace Brimwick::FSM {
namespace {

using testing::ThrowsMessage;

// Serves for states and for events alike, so FIGHT may be the event that leads to the state FIGHT.
ENGINE_ENUM(Screen, int, NONE, MAP, DECK, FIGHT)

using Machine = FiniteStateMachine<Screen, Screen>;

class FiniteStateMachineTest : public testing::Test {
protected:
    FiniteStateMachineTest() {
        for (Screen id : {Screen::NONE, Screen::MAP, Screen::DECK, Screen::FIGHT}) machine->DefineState(id);
    }

    // Returns an action that logs a word and the machine's state.
    Action Log(std::string word) {
        // The state is read when the action runs, not when it is made. It goes through the
        // fixture's machine, so such an action must not run after machine is reset.
        return [this, word] { log += word + "@" + std::string(Engine::Enum::Name(machine->CurrentState())) + " "; };
    }
    std::string TakeLog() { return std::exchange(log, {}); }

    std::unique_ptr<Machine> machine = std::make_unique<Machine>();
    std::string log;
};

TEST_F(FiniteStateMachineTest, RunsActionsInOrder) {
    Promise loaded, shown;
    loaded.Resolve();  // before the event it doesn't count
    machine->In(Screen::MAP)
        .ExecuteOnExit(Log("exit"))
        .ExecuteOnExitOnce(Log("exit-once"))
        .On(Screen::FIGHT)
        .GoTo(Screen::FIGHT)
        .Execute(Log("go"))
        .ExecuteOnce(Log("go-once"))
        .Await(loaded)
        .Await(shown)
        .AwaitedExecute(Log("awaited"));
    // Registered in the opposite order to the exit actions, yet the plain action still runs before
    // the one that runs once.
    machine->In(Screen::FIGHT).ExecuteOnEntryOnce(Log("enter-once")).ExecuteOnEntry(Log("enter"));
    machine->In(Screen::FIGHT).On(Screen::MAP).GoTo(Screen::MAP);
    machine->Initialize(Screen::MAP);

    EXPECT_TRUE(machine->FireEvent(Screen::FIGHT));
    EXPECT_EQ(TakeLog(), "go@MAP go-once@MAP exit@MAP exit-once@MAP ");
    // The resolution from before the event was ignored, so loaded has to be reset and resolved
    // anew.
    loaded.Reset();
    loaded.Resolve();
    // A second resolution of loaded must not stand in for shown.
    loaded.Resolve();
    EXPECT_EQ(TakeLog(), "");
    shown.Resolve();
    EXPECT_EQ(TakeLog(), "awaited@MAP enter@FIGHT enter-once@FIGHT ");

    machine->FireEvent(Screen::MAP);
    loaded.Reset();
    shown.Reset();
    // The actions that run once are spent by now, so just "go" and "exit" are logged.
    machine->FireEvent(Screen::FIGHT);
    // Waiting leaves the machine on the map, so the event is accepted again and its actions
    // repeat. The transition still completes once when both promises resolve.
    machine->FireEvent(Screen::FIGHT);  // still on the map
    loaded.Resolve();
    shown.Resolve();
    EXPECT_EQ(TakeLog(), "go@MAP exit@MAP go@MAP exit@MAP awaited@MAP enter@FIGHT ");
}

TEST_F(FiniteStateMachineTest, AnEventMayLeadNowhereOrBack) {
    machine->In(Screen::MAP).ExecuteOnEntry(Log("enter")).ExecuteOnExit(Log("exit"));
    // Without GoTo the event runs its actions and counts as handled, but the state is neither left
    // nor entered.
    machine->In(Screen::MAP).On(Screen::NONE).Execute(Log("stay")).ExecuteOnce(Log("once"));
    machine->In(Screen::MAP).On(Screen::MAP).GoTo(Screen::MAP);
    // Before Initialize there is no current state to handle the event, so it is refused.
    EXPECT_FALSE(machine->FireEvent(Screen::MAP));
    machine->Initialize(Screen::MAP);
    // A second Initialize is ignored: neither FIGHT nor another entry of the map shows up in the
    // log.
    machine->Initialize(Screen::FIGHT);
    EXPECT_EQ(TakeLog(), "enter@MAP ");
    EXPECT_FALSE(machine->FireEvent(Screen::DECK));
    EXPECT_EQ(TakeLog(), "");
    EXPECT_TRUE(machine->FireEvent(Screen::NONE));
    EXPECT_TRUE(machine->FireEvent(Screen::NONE));
    EXPECT_EQ(TakeLog(), "stay@MAP once@MAP stay@MAP ");
    EXPECT_TRUE(machine->FireEvent(Screen::MAP));
    EXPECT_EQ(TakeLog(), "exit@MAP enter@MAP ");
    // Unlike the transition from MAP to itself, this skips the exit actions.
    machine->ReEnterToCurrentState();
    EXPECT_EQ(TakeLog(), "enter@MAP ");
}

// The phases of a battle do this: entering one fires the event that leads to the next.
TEST_F(FiniteStateMachineTest, EntryActionsMayFireEvents) {
    const Screen phases[] = {Screen::MAP, Screen::DECK, Screen::FIGHT, Screen::MAP};
    // Five events give six entries: MAP, DECK, FIGHT, MAP, DECK and FIGHT, where left is 0 and the
    // chain ends.
    int left = 5;
    for (int i = 0; i < 3; ++i) {
        const Screen next = phases[i + 1];
        machine->In(phases[i]).On(next).GoTo(next);
        machine->In(phases[i]).ExecuteOnEntry(Log("enter")).ExecuteOnExit(Log("exit"));
        // Added after the logging action, so "enter" is logged before this event starts the next
        // transition. next is captured by value because it ends with the loop's pass, while left
        // is shared by the three states.
        machine->In(phases[i]).ExecuteOnEntry([this, next, &left] {
            if (left-- > 0) machine->FireEvent(next);
        });
    }
    machine->Initialize(Screen::MAP);
    EXPECT_EQ(TakeLog(),
              "enter@MAP exit@MAP enter@DECK exit@DECK enter@FIGHT exit@FIGHT "
              "enter@MAP exit@MAP enter@DECK exit@DECK enter@FIGHT ");
}

TEST_F(FiniteStateMachineTest, CanFireAgainAfterAnExitActionThrew) {
    int exits = 0;
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
    machine->In(Screen::MAP).ExecuteOnExitOnce([&] {
        if (++exits == 1) throw std::runtime_error("can't leave");
    });
    machine->In(Screen::DECK).ExecuteOnEntry(Log("enter"));
    machine->Initialize(Screen::MAP);
    EXPECT_THROW(machine->FireEvent(Screen::DECK), std::runtime_error);
    // The exit action threw before the state changed, so the same event can be fired again.
    EXPECT_EQ(machine->CurrentState(), Screen::MAP);
    machine->FireEvent(Screen::DECK);
    EXPECT_EQ(TakeLog(), "enter@DECK ");
    EXPECT_EQ(exits, 2) << "an action that threw runs again";
}

TEST(Promise, CallsBackAtEachResolution) {
    Promise promise;
    std::string called;
    const auto log = [&](char name) { return [&called, name] { called += name; }; };
    promise.Done(log('a')).DoneOnce(log('b'));
    promise.Resolve();
    // The promise is resolved already, so both callbacks run at once. After the reset just a and c
    // answer, since b and d were used up.
    promise.Done(log('c')).DoneOnce(log('d'));
    EXPECT_EQ(called, "abcd");
    promise.Reset();
    promise.Resolve();
    EXPECT_EQ(called, "abcdac");
}

TEST_F(FiniteStateMachineTest, APromiseMayOutliveTheMachine) {
    Promise loaded;
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK).Await(loaded);
    machine->Initialize(Screen::MAP);
    machine->FireEvent(Screen::DECK);
    // The machine is still waiting for loaded. Resolving it afterwards must not reach the
    // destroyed machine, and the test passes by getting through.
    machine.reset();
    loaded.Resolve();
}

TEST_F(FiniteStateMachineTest, ThrowsForUnknownStates) {
    Machine empty;
    EXPECT_THAT([&] { empty.In(Screen::MAP); }, ThrowsMessage<std::logic_error>("No such state exist with ID: MAP"));
    EXPECT_THAT([&] { empty.Initialize(Screen::DECK); },
                ThrowsMessage<std::logic_error>("No such state exist with ID: DECK"));
    empty.DefineState(Screen::DECK);
    // The failed call above already used up the first Initialize, so this one does nothing even
    // though the state now exists.
    empty.Initialize(Screen::DECK);
    EXPECT_EQ(empty.CurrentState(), Screen::NONE) << "only the first call counts";

    auto builder = machine->In(Screen::MAP);
    // GoTo needs an event chosen with On first.
    EXPECT_THROW(builder.GoTo(Screen::DECK), std::logic_error);
    builder.On(Screen::NONE).GoTo(Screen::DECK);
    // One builder refuses a second transition to the same state. A new one from In() accepts it,
    // as the last line shows.
    EXPECT_THAT([&] { builder.On(Screen::DECK).GoTo(Screen::DECK); },
                ThrowsMessage<std::logic_error>("Can't Go to the same state! ID: DECK"));
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
}

TEST_F(FiniteStateMachineTest, FindsTheFirstEventThatLeadsFromOneStateToAnother) {
    machine->In(Screen::MAP).On(Screen::NONE).Execute(Log("stay"));
    // FIGHT is declared after DECK but added before it, so finding FIGHT shows that the order of
    // adding decides. The event without a target is passed over.
    machine->In(Screen::MAP).On(Screen::FIGHT).GoTo(Screen::DECK).Execute(Log("go"));
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
    EXPECT_EQ(machine->TryFindReverse(Screen::MAP, Screen::DECK), Screen::FIGHT);
    EXPECT_EQ(machine->TryFindReverse(Screen::DECK, Screen::MAP), std::nullopt);
}

TEST_F(FiniteStateMachineTest, TransitionsStillLeadToAStateThatWasReplaced) {
    machine->In(Screen::DECK).ExecuteOnEntry(Log("old"));
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
    // The transition holds on to the state it was built with, so the replacement's "new" action
    // isn't run, although In() now returns the replacement.
    machine->DefineState(Screen::DECK);
    machine->In(Screen::DECK).ExecuteOnEntry(Log("new"));
    machine->Initialize(Screen::MAP);
    machine->FireEvent(Screen::DECK);
    EXPECT_EQ(TakeLog(), "old@DECK ");
}

}  // namespace
}  // namespace Brimwick::FSM
