#include "engine/base/Event.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

namespace Engine {
namespace {

struct Listener : Watched {
    explicit Listener(std::string& log, std::string name = "a") : log(log), name(std::move(name)) {}
    void Hear(int value) { log += name + std::to_string(value) + " "; }
    void HearHalves(double value) { log += name + std::to_string(value / 2).substr(0, 3) + " "; }
    void Wake() { log += name + " "; }
    std::string& log;
    std::string name;
};

TEST(Event, KnowsHandlersByObjectAndMethod) {
    std::string log;
    Listener a(log, "a"), b(log, "b");
    Event<int> event;
    event(0);
    event.Add(&a, &Listener::Hear);
    event.Add(&b, &Listener::Hear);
    event.Add(&a, &Listener::Hear);
    event(1);
    event.Remove(&a, &Listener::Hear);  // the later one
    event(2);
    event.Remove(&a, &Listener::Hear);
    event.Remove(&a, &Listener::Hear);
    event(3);
    EXPECT_EQ(log, "a1 b1 a1 a2 b2 b3 ");
}

TEST(Event, HandlersTakeWhatTheyNeed) {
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

TEST(Event, RaisesTheListAsItWasWhenItBegan) {
    std::string log;
    Event<int> event;
    Listener late(log, "late");
    Delegate<void(int)> once = [&](int) {
        event.Remove(once);
        event.Add(&late, &Listener::Hear);
        log += "once ";
    };
    event.Add(once);
    event(1);
    event(2);
    EXPECT_EQ(log, "once late2 ");
}

TEST(Event, NeverCallsWhatWasDestroyed) {
    std::string log;
    Event<int> event;
    auto doomed = std::make_unique<Listener>(log);
    event.Add([&](int) { doomed.reset(); });
    event.Add(doomed.get(), &Listener::Hear);
    event.Add(doomed.get(), [&log](int) { log += "owned "; });
    event(1);
    EXPECT_EQ(log, "");
    EXPECT_TRUE(event.HasHandlers());
}

TEST(Event, MayBeDestroyedWhileItIsRaised) {
    auto event = std::make_unique<Event<>>();
    int calls = 0;
    event->Add([&] { event.reset(); });
    event->Add([&] { ++calls; });
    (*event)();
    EXPECT_EQ(calls, 1);
}

TEST(Delegate, OutlivesBeingReplacedByItsOwnFunction) {
    Delegate<void()> callback;
    std::string said;
    callback = [&callback, &said, text = std::string("a text too long for any small buffer")] {
        callback = nullptr;
        said = text;
    };
    callback();
    EXPECT_EQ(said, "a text too long for any small buffer");
    EXPECT_FALSE(callback);
    callback();
}

struct Speaker {
    virtual ~Speaker() = default;
    virtual int Say() = 0;
};
struct Person : Watched, Speaker {
    int Say() override { return 7; }
};

TEST(Ref, ReadsAsNoneOnceItsObjectIsGone) {
    auto person = std::make_unique<Person>();
    Ref<Speaker> speaker = static_cast<Speaker*>(person.get());
    Ref<Person> same = person.get();
    Ref<Speaker> converted = same;
    EXPECT_EQ(speaker->Say(), 7);
    EXPECT_EQ(speaker, converted);
    person.reset();
    EXPECT_FALSE(speaker);
    EXPECT_EQ(speaker, nullptr);
    EXPECT_THROW(speaker->Say(), std::logic_error);
}

}  // namespace
}  // namespace Engine
