/*
 * Exercises Event and Delegate, the engine's callback types, along with WeakTarget and Ref, which
 * notice when an object is gone. Many tests let handlers append to a string and compare it after
 * several raises, so one expectation covers which handlers ran, with what argument and in what
 * order. That string is declared before the listeners, because they keep a reference to it. The
 * harder cases change or destroy the event, the delegate or the target while a call is still
 * running.
 */
#include "engine/base/Event.h"

#include <gtest/gtest.h>

#include <memory>
#include <stdexcept>
#include <string>

#include "engine/base/Errors.h"

namespace Engine {
namespace {

struct Listener : WeakTarget {
    explicit Listener(std::string& log, std::string name = "a") : log(log), name(std::move(name)) {}
    void Hear(int value) { log += name + std::to_string(value) + " "; }
    // Takes a double although the event passes an int, so 5 must be converted first: it gives
    // "2.500000", cut to "2.5".
    void HearHalves(double value) { log += name + std::to_string(value / 2).substr(0, 3) + " "; }
    void Wake() { log += name + " "; }
    std::string& log;
    std::string name;
};

TEST(Event, FindsHandlersByObjectAndMethod) {
    std::string log;
    Listener a(log, "a"), b(log, "b");
    Event<int> event;
    event(0);
    event.Add(&a, &Listener::Hear);
    event.Add(&b, &Listener::Hear);
    event.Add(&a, &Listener::Hear);
    event(1);
    event.Remove(&a, &Listener::Hear);  // removes the one added last
    event(2);
    event.Remove(&a, &Listener::Hear);
    // Nothing is left to remove for a by now; this must be harmless and leave b alone.
    event.Remove(&a, &Listener::Hear);
    event(3);
    EXPECT_EQ(log, "a1 b1 a1 a2 b2 b3 ");
}

TEST(Event, HandlersMayTakeConvertedArgumentsOrNone) {
    std::string log;
    Listener a(log);
    Event<int> event;
    event.Add(&a, &Listener::HearHalves);
    event.Add(&a, &Listener::Wake);
    event(5);
    event.Remove(&a, &Listener::Wake);
    event(3);
    EXPECT_EQ(log, "a2.5 a a1.5 ");
}

TEST(Event, ChangesDuringACallCountFromTheNextOne) {
    std::string log;
    Event<int> event;
    Listener late(log, "late");
    Delegate<void(int)> once = [&](int) {
        // The lambda refers to the variable that holds it, so it can name its own handler. The
        // late listener added here misses value 1 and first hears 2.
        event.Remove(once);
        event.Add(&late, &Listener::Hear);
        log += "once ";
    };
    event.Add(once);
    event(1);
    event(2);
    EXPECT_EQ(log, "once late2 ");
}

TEST(Event, NeverCallsDestroyedObjects) {
    std::string log;
    Event<int> event;
    auto doomed = std::make_unique<Listener>(log);
    // Destroys the target of the next two handlers in the middle of the raise. Both must be
    // skipped, including the lambda that has doomed only as its owner.
    event.Add([&](int) { doomed.reset(); });
    event.Add(doomed.get(), &Listener::Hear);
    event.Add(doomed.get(), [&log](int) { log += "owned "; });
    event(1);
    EXPECT_EQ(log, "");
    // The first handler has no owner and therefore stays.
    EXPECT_TRUE(event.HasHandlers());
}

TEST(Event, ContinuesWhenAHandlerThrows) {
    std::string log;
    const auto before = SetErrorReporter([&](std::exception_ptr error) { log += MessageOf(error) + " "; });
    Event<> event;
    event.Add([] { throw std::runtime_error("oops"); });
    event.Add([&] { log += "second"; });
    event();
    // The reporter refers to log, so it must be replaced before log goes out of scope.
    SetErrorReporter(before);
    EXPECT_EQ(log, "oops second");
}

// Is owned by a handler, and removes its own handler in its destructor.
struct Guest : WeakTarget {
    Guest(Event<>& event, int& left) : event(event), left(left) { event.Add(this, &Guest::Stay); }
    ~Guest() {
        // May run while the event is discarding the very handler that owned this guest, so Remove
        // has to bear being entered again.
        event.Remove(this, &Guest::Stay);
        ++left;
    }
    void Stay() {}
    Event<>& event;
    int& left;
};

TEST(Event, FreesWhatItsHandlersHold) {
    std::string log;
    int left = 0;
    Event<> event;
    const auto holdGuest = [&](Listener& owner) {
        // The guest lives in the function's capture and is shared by copies of the delegate, so
        // left grows by one per guest, not per copy.
        Delegate<void()> handler(&owner, [guest = std::make_shared<Guest>(event, left)] {});
        event.Add(handler);
        return handler;
    };
    {
        Listener owner(log);
        for (int i = 0; i < 3; ++i) holdGuest(owner);
    }
    // The owner's three handlers are dead since the scope ended. After this raise at the latest,
    // what they held must be freed.
    event();
    EXPECT_EQ(left, 3);

    Listener owner(log);
    // After Remove, the returned temporary still holds the guest until the statement ends; then
    // the guest takes its own handler along and the event is empty.
    event.Remove(holdGuest(owner));
    EXPECT_EQ(left, 4);
    EXPECT_FALSE(event.HasHandlers());
}

struct Base : WeakTarget {
    virtual ~Base() = default;
    virtual void Hear() { ++heard; }
    int heard = 0;
};
struct Derived : Base {
    void Hear() override { heard += 10; }
};

TEST(Event, FindsVirtualMethodsNamedThroughAnyClass) {
    Derived derived;
    Event<> event;
    event.Add(&derived, &Base::Hear);
    event();
    // Must match the handler added as Base::Hear. If it didn't, the second raise would bring heard
    // to 20.
    event.Remove(&derived, &Derived::Hear);
    event();
    EXPECT_EQ(derived.heard, 10);
}

TEST(Event, MayBeDestroyedWhileItIsRaised) {
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    // Destroys the event during its own raise. The second handler is still called, so the handlers
    // must outlive the Event object.
    event->Add([&] { event.reset(); });
    event->Add([&] { ++calls; });
    (*event)();
    EXPECT_EQ(calls, 1);
}

TEST(Delegate, SurvivesBeingReplacedByItsOwnFunction) {
    Delegate<void()> callback;
    std::string said;
    callback = [&callback, &said, text = std::string("a text too long for any small buffer")] {
        // Replaces the function that is running. Its captures must last until it returns, because
        // the next line reads text.
        callback = nullptr;
        said = text;
    };
    callback();
    EXPECT_EQ(said, "a text too long for any small buffer");
    EXPECT_FALSE(callback);
    // Calling an empty delegate does nothing.
    callback();
}

TEST(Delegate, IsEmptyOnceMoved) {
    int calls = 0;
    Delegate<void()> callback = [&] { ++calls; };
    const auto moved = std::move(callback);
    callback();
    EXPECT_FALSE(callback);
    moved();
    EXPECT_EQ(calls, 1);
}

struct Speaker {
    virtual ~Speaker() = default;
    virtual int Say() = 0;
};
// Speaker is no WeakTarget, so only the object behind a Speaker pointer can tell whether it can be
// watched.
struct Person : WeakTarget, Speaker {
    int Say() override { return 7; }
};

struct Robot final : Speaker {
    int Say() override { return 0; }
};

TEST(Event, AcceptsOnlyWeakTargets) {
    // Robot is final, so no derived class can add WeakTarget and the compiler can refuse it. For a
    // Speaker pointer the check has to wait until run time.
    static_assert(!std::is_constructible_v<Delegate<int()>, Robot*, int (Robot::*)()>);
    Robot robot;
    Person person;
    Speaker *unwatched = &robot, *watched = &person, *none = nullptr;
    const auto speak = [] {};
    Event<> event;
    EXPECT_THROW(event.Add(unwatched, speak), std::logic_error);
    EXPECT_THROW(event.Add(none, speak), std::logic_error);
    event.Add(watched, speak);
    EXPECT_TRUE(event.HasHandlers());
}

TEST(Ref, IsNullOnceItsObjectIsDestroyed) {
    auto person = std::make_unique<Person>();
    Ref<Speaker> speaker = static_cast<Speaker*>(person.get());
    Ref<Person> same = person.get();
    Ref<Speaker> converted = same;
    EXPECT_EQ(speaker->Say(), 7);
    EXPECT_EQ(speaker, converted);
    // Both refs become null by themselves, and using one throws instead of reading freed memory.
    person.reset();
    EXPECT_FALSE(speaker);
    EXPECT_EQ(speaker, nullptr);
    EXPECT_THROW(speaker->Say(), std::logic_error);
}

}  // namespace
}  // namespace Engine
