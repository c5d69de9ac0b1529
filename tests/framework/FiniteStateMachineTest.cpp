#include "framework/fsm/FiniteStateMachine.h"

#include <gmock/gmock.h>

#include <memory>
#include <stdexcept>
#include <string>

namespace Brimwick::FSM {
namespace {

using testing::ThrowsMessage;

ENGINE_ENUM(Screen, int, NONE, MAP, DECK, FIGHT)

using Machine = FiniteStateMachine<Screen, Screen>;

class FiniteStateMachineTest : public testing::Test {
protected:
    FiniteStateMachineTest() {
        for (Screen id : {Screen::NONE, Screen::MAP, Screen::DECK, Screen::FIGHT}) machine->DefineState(id);
    }

    // Writes a word down, and in which state the machine was.
    Action Say(std::string word) {
        return [this, word] { said += word + "@" + std::string(Engine::Enum::Name(machine->CurrentState())) + " "; };
    }
    std::string Said() { return std::exchange(said, {}); }

    std::unique_ptr<Machine> machine = std::make_unique<Machine>();
    std::string said;
};

TEST_F(FiniteStateMachineTest, RunsEveryListInItsOrder) {
    Promise loaded, shown;
    loaded.Resolve();  // before the event it doesn't count
    machine->In(Screen::MAP)
        .ExecuteOnExit(Say("exit"))
        .ExecuteOnExitOnce(Say("exit-once"))
        .On(Screen::FIGHT)
        .GoTo(Screen::FIGHT)
        .Execute(Say("go"))
        .ExecuteOnce(Say("go-once"))
        .Await(loaded)
        .Await(shown)
        .AwaitedExecute(Say("awaited"));
    machine->In(Screen::FIGHT).ExecuteOnEntryOnce(Say("enter-once")).ExecuteOnEntry(Say("enter"));
    machine->In(Screen::FIGHT).On(Screen::MAP).GoTo(Screen::MAP);
    machine->Initialize(Screen::MAP);

    EXPECT_TRUE(machine->FireEvent(Screen::FIGHT));
    EXPECT_EQ(Said(), "go@MAP go-once@MAP exit@MAP exit-once@MAP ");
    loaded.Reset();
    loaded.Resolve();
    loaded.Resolve();
    EXPECT_EQ(Said(), "");
    shown.Resolve();
    EXPECT_EQ(Said(), "awaited@MAP enter@FIGHT enter-once@FIGHT ");

    machine->FireEvent(Screen::MAP);
    loaded.Reset();
    shown.Reset();
    machine->FireEvent(Screen::FIGHT);
    machine->FireEvent(Screen::FIGHT);  // still on the map
    loaded.Resolve();
    shown.Resolve();
    EXPECT_EQ(Said(), "go@MAP exit@MAP go@MAP exit@MAP awaited@MAP enter@FIGHT ");
}

TEST_F(FiniteStateMachineTest, AnEventMayLeadNowhereOrBack) {
    machine->In(Screen::MAP).ExecuteOnEntry(Say("enter")).ExecuteOnExit(Say("exit"));
    machine->In(Screen::MAP).On(Screen::NONE).Execute(Say("stay")).ExecuteOnce(Say("once"));
    machine->In(Screen::MAP).On(Screen::MAP).GoTo(Screen::MAP);
    EXPECT_FALSE(machine->FireEvent(Screen::MAP));
    machine->Initialize(Screen::MAP);
    machine->Initialize(Screen::FIGHT);
    EXPECT_EQ(Said(), "enter@MAP ");
    EXPECT_FALSE(machine->FireEvent(Screen::DECK));
    EXPECT_EQ(Said(), "");
    EXPECT_TRUE(machine->FireEvent(Screen::NONE));
    EXPECT_TRUE(machine->FireEvent(Screen::NONE));
    EXPECT_EQ(Said(), "stay@MAP once@MAP stay@MAP ");
    EXPECT_TRUE(machine->FireEvent(Screen::MAP));
    EXPECT_EQ(Said(), "exit@MAP enter@MAP ");
    machine->ReEnterToCurrentState();
    EXPECT_EQ(Said(), "enter@MAP ");
}

// As the phases of a battle do: entering one asks for the next, round and round.
TEST_F(FiniteStateMachineTest, EntryActionsMayGoOn) {
    const Screen round[] = {Screen::MAP, Screen::DECK, Screen::FIGHT, Screen::MAP};
    int left = 5;
    for (int i = 0; i < 3; ++i) {
        const Screen next = round[i + 1];
        machine->In(round[i]).On(next).GoTo(next);
        machine->In(round[i]).ExecuteOnEntry(Say("enter")).ExecuteOnExit(Say("exit"));
        machine->In(round[i]).ExecuteOnEntry([this, next, &left] {
            if (left-- > 0) machine->FireEvent(next);
        });
    }
    machine->Initialize(Screen::MAP);
    EXPECT_EQ(Said(),
              "enter@MAP exit@MAP enter@DECK exit@DECK enter@FIGHT exit@FIGHT "
              "enter@MAP exit@MAP enter@DECK exit@DECK enter@FIGHT ");
}

TEST_F(FiniteStateMachineTest, AFailedExitLeavesNothingBehind) {
    bool fails = true;
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
    machine->In(Screen::MAP).ExecuteOnExit([&] {
        if (std::exchange(fails, false)) throw std::runtime_error("can't leave");
    });
    machine->In(Screen::DECK).ExecuteOnEntry(Say("enter"));
    machine->Initialize(Screen::MAP);
    EXPECT_THROW(machine->FireEvent(Screen::DECK), std::runtime_error);
    EXPECT_EQ(machine->CurrentState(), Screen::MAP);
    machine->FireEvent(Screen::DECK);
    EXPECT_EQ(Said(), "enter@DECK ");
}

TEST(Promise, CallsBackAtEachResolution) {
    Promise promise;
    std::string called;
    const auto say = [&](char name) { return [&called, name] { called += name; }; };
    promise.Done(say('a')).DoneOnce(say('b'));
    promise.Resolve();
    promise.Done(say('c')).DoneOnce(say('d'));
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
    machine.reset();
    loaded.Resolve();
}

TEST_F(FiniteStateMachineTest, RefusesWhatCannotBe) {
    Machine empty;
    EXPECT_THAT([&] { empty.In(Screen::MAP); }, ThrowsMessage<std::logic_error>("No such state exist with ID: MAP"));
    EXPECT_THAT([&] { empty.Initialize(Screen::DECK); },
                ThrowsMessage<std::logic_error>("No such state exist with ID: DECK"));
    EXPECT_FALSE(empty.IsInitialized());

    auto builder = machine->In(Screen::MAP);
    EXPECT_THROW(builder.GoTo(Screen::DECK), std::logic_error);
    builder.On(Screen::NONE).GoTo(Screen::DECK);
    EXPECT_THAT([&] { builder.On(Screen::DECK).GoTo(Screen::DECK); },
                ThrowsMessage<std::logic_error>("Can't Go to the same state! ID: DECK"));
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
}

TEST_F(FiniteStateMachineTest, FindsTheFirstEventThatLeadsFromOneStateToAnother) {
    machine->In(Screen::MAP).On(Screen::NONE).Execute(Say("stay"));
    machine->In(Screen::MAP).On(Screen::FIGHT).GoTo(Screen::DECK).Execute(Say("go"));
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
    EXPECT_EQ(machine->TryFindReverse(Screen::MAP, Screen::DECK), Screen::FIGHT);
    EXPECT_EQ(machine->TryFindReverse(Screen::DECK, Screen::MAP), std::nullopt);
}

TEST_F(FiniteStateMachineTest, TransitionsStillLeadToAStateThatWasReplaced) {
    machine->In(Screen::DECK).ExecuteOnEntry(Say("old"));
    machine->In(Screen::MAP).On(Screen::DECK).GoTo(Screen::DECK);
    machine->DefineState(Screen::DECK);
    machine->In(Screen::DECK).ExecuteOnEntry(Say("new"));
    machine->Initialize(Screen::MAP);
    machine->FireEvent(Screen::DECK);
    EXPECT_EQ(Said(), "old@DECK ");
}

}  // namespace
}  // namespace Brimwick::FSM
