/*
 * Checks how Notifier calls its listeners and how Slot ties subscriptions to its own lifetime.
 * Listeners run newest first, so the expected strings read backwards from the order of
 * subscribing. Two tests use Bus, whose listeners append letters while one of them changes the
 * subscriptions, throws or triggers again in the middle of a run. The Slot tests use Panel, whose
 * handlers log what they receive and which may be destroyed while subscribed.
 */
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "framework/events/Notifier.h"
#include "framework/events/Slot.h"

namespace Brimwick::Events {
namespace {

// A bus with four listeners, which log their letters. One of them, the actor, also calls `act` the first time.
class Bus {
public:
    Bus() {
        for (char name : {'a', 'b', 'c', 'd'}) Subscribe(name);
    }

    // Subscribing a letter again overwrites its map entry, so Cancel then reaches the newer
    // subscription. The listener captures this, so a Bus must stay where it was built.
    void Subscribe(char name) {
        subscriptions[name] = notifier.SubscribeOn("id", [this, name](const Event&) {
            called += name;
            // The exchange puts a no-op in place before the action runs. So a nested run can't
            // repeat the action, and the action may assign a new act while it executes from the
            // temporary.
            if (name == actor) std::exchange(act, [](Bus&) {})(*this);
        });
    }
    // The letters must have been subscribed before, since operator[] would insert a null pointer
    // for an unknown one.
    void Cancel(const char* names) {
        for (; *names; ++names) subscriptions[*names]->Cancel();
    }
    std::string Trigger() {
        // Nested runs go through notifier.Trigger directly, because this line would wipe the
        // letters logged so far.
        called.clear();
        notifier.Trigger("id");
        return called;
    }

    Notifier notifier;
    std::map<char, std::shared_ptr<Subscription>> subscriptions;
    std::string called;
    // Zero matches none of the letters, so act may stay empty until an actor is chosen.
    char actor = 0;
    std::function<void(Bus&)> act;
};

TEST(Notifier, CallsEachLiveSubscriptionOnceWhateverListenersDo) {
    struct Case {
        const char* name;
        char actor;
        std::function<void(Bus&)> act;
        const char* called;
        // By the second run the action is spent, so this shows its lasting effect on the
        // subscriptions.
        const char* calledNext;
    };
    for (const Case& c : {
             // A listener cancelled before its turn is skipped in the same run: when d cancels b
             // and c, "da" is left. One subscribed during a run waits for the next.
             Case{"nothing", 0, {}, "dcba", "dcba"},
             Case{"cancels itself", 'c', [](Bus& bus) { bus.Cancel("cc"); }, "dcba", "dba"},
             Case{"cancels older ones", 'd', [](Bus& bus) { bus.Cancel("bc"); }, "da", "da"},
             Case{"cancels newer ones", 'b', [](Bus& bus) { bus.Cancel("dc"); }, "dcba", "ba"},
             Case{"cancels all", 'c', [](Bus& bus) { bus.notifier.UnSubscribeAllOn("id"); }, "dc", ""},
             Case{"subscribes", 'c', [](Bus& bus) { bus.Subscribe('e'); }, "dcba", "edcba"},
             Case{"replaces an older one", 'c',
                  [](Bus& bus) {
                      // The old a is cancelled before its turn and the new one isn't part of this
                      // run, hence "dcb". Next time the new a comes first, as the newest.
                      bus.Cancel("a");
                      bus.Subscribe('a');
                  },
                  "dcb", "adcb"},
             Case{"triggers again", 'c', [](Bus& bus) { bus.notifier.Trigger("id"); }, "dcdcbaba", "dcba"},
             Case{"triggers again after a change", 'c',
                  [](Bus& bus) {
                      // The nested run gives "eca", then the outer one resumes with a, since b is
                      // cancelled: "dc" + "eca" + "a".
                      bus.Cancel("db");
                      bus.Subscribe('e');
                      bus.notifier.Trigger("id");
                  },
                  "dcecaa", "eca"},
             Case{"triggers again, and another one cancels an older one", 'c',
                  [](Bus& bus) {
                      // In the nested run d becomes the actor and cancels a, so the outer run
                      // resumes with b alone: "dc" + "dcb" + "b".
                      bus.actor = 'd';
                      bus.act = [](Bus& bus) { bus.Cancel("a"); };
                      bus.notifier.Trigger("id");
                  },
                  "dcdcbb", "dcb"},
         }) {
        Bus bus;
        bus.actor = c.actor;
        bus.act = c.act;
        EXPECT_EQ(bus.Trigger(), c.called) << "a listener " << c.name;
        EXPECT_EQ(bus.Trigger(), c.calledNext) << "after a listener " << c.name;
    }
}

TEST(Notifier, StaysUsableAfterAListenerThrew) {
    Bus bus;
    bus.actor = 'c';
    bus.act = [](Bus& bus) {
        bus.Cancel("a");
        throw std::runtime_error("c failed");
    };
    EXPECT_THROW(bus.Trigger(), std::runtime_error);
    // The exception leaves Trigger at once, so b isn't reached although it is still subscribed.
    EXPECT_EQ(bus.called, "dc");
    bus.Cancel("b");
    // c doesn't throw again, because its action was exchanged for the no-op before it ran.
    EXPECT_EQ(bus.Trigger(), "dc");
    // The run that threw is counted as well.
    EXPECT_EQ(bus.notifier.GetEventCount("id"), 2);
}

TEST(Notifier, ATriggerInsideAnotherLeavesItsEventAlone) {
    Notifier notifier;
    std::string log;
    const auto listener = [&](const Event& event) { log += std::string(event.ID()) + " "; };
    notifier.SubscribeOn("outer", listener);
    // Newer than the logging listener, so it runs first and "inner" precedes "outer". The older
    // one must still see the outer ID after the nested run.
    notifier.SubscribeOn("outer", [&](const Event&) { notifier.Trigger("inner"); });
    notifier.SubscribeOn("inner", listener);
    notifier.Trigger("outer");
    notifier.Trigger("outer");
    notifier.Trigger("unsubscribed");
    EXPECT_EQ(log, "inner outer inner outer ");
    EXPECT_EQ(notifier.GetEventCount("inner"), 2);
    EXPECT_EQ(notifier.GetEventCount("unsubscribed"), 1);
    EXPECT_EQ(notifier.GetEventCount("never"), 0);
}

class ResourceEvent : public Event {
public:
    ResourceEvent(std::string_view id, int newValue) : Event(id), newValue(newValue) {}
    int newValue;
};
struct GoldEvent : NamedEvent<"Gold", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct GemsEvent : NamedEvent<"Gems", ResourceEvent> {
    using NamedEvent::NamedEvent;
};
struct BattleStartEvent : NamedEvent<"BattleStart"> {};

// The WeakTarget base is what lets a subscription outlive the panel it points to.
struct Panel : Engine::WeakTarget {
    void HandleGold(const GoldEvent& event) { log += "gold" + std::to_string(event.newValue) + " "; }
    void HandleResource(const ResourceEvent& event) { log += std::string(event.ID()) + "! "; }
    void HandleStart(const BattleStartEvent& event) { log += std::string(event.ID()) + " "; }
    void Redraw() { log += "redraw "; }
    std::string TakeLog() { return std::exchange(log, {}); }
    std::string log;
};

TEST(Slot, ListenersTakeTheEventAsTheyNeedIt) {
    Notifier notifier;
    Panel panel;
    Slot slot(notifier);
    // No name is passed here: the event type that the handler takes decides what it is subscribed
    // on.
    slot.SubscribeOn(&panel, &Panel::HandleGold);
    slot.SubscribeOn(GoldEvent::Name, {&panel, &Panel::HandleResource});
    slot.SubscribeOn(GemsEvent::Name, {&panel, &Panel::HandleResource});
    slot.SubscribeOn(BattleStartEvent::Name, {&panel, &Panel::Redraw});
    slot.SubscribeOn(&panel, &Panel::HandleStart);
    notifier.Trigger(GoldEvent(5));
    notifier.Trigger(GemsEvent(6));
    notifier.Trigger(BattleStartEvent());
    notifier.Trigger("BattleStart");
    EXPECT_EQ(panel.TakeLog(), "Gold! gold5 Gems! BattleStart redraw BattleStart redraw ");
    // A bare name carries no ResourceEvent, which HandleResource needs. "BattleStart" works above
    // because its event has no data.
    EXPECT_THROW(notifier.Trigger("Gems"), std::logic_error);
}

TEST(Slot, CancelsWhatItSubscribed) {
    Notifier notifier;
    Panel panel, other;
    const Listener redraw(&panel, &Panel::Redraw);
    notifier.SubscribeOn("id", redraw);
    Slot slot(notifier);
    slot.SubscribeOn("id", redraw);
    slot.SubscribeOn("id", redraw);
    slot.SubscribeOn("id", {&other, &Panel::Redraw});
    slot.SubscribeOn("else", redraw);

    notifier.UnSubscribeFor("id", redraw);  // the latest only
    notifier.Trigger("id");
    EXPECT_EQ(panel.TakeLog(), "redraw redraw ");
    // The notifier has already removed the slot's second redraw, so this takes its first. The one
    // subscribed directly on the notifier remains.
    slot.UnSubscribeFor("id", redraw);
    notifier.Trigger("id");
    EXPECT_EQ(panel.TakeLog(), "redraw ");
    EXPECT_EQ(other.TakeLog(), "redraw redraw ");
    slot.UnSubscribeAllOn("id");
    notifier.Trigger("id");
    notifier.Trigger("else");
    EXPECT_EQ(panel.TakeLog(), "redraw redraw ");
    EXPECT_EQ(other.TakeLog(), "");

    // Assigning a new slot cancels what the old one still held, here the redraw on "else".
    slot = Slot(notifier);
    notifier.Trigger("else");
    EXPECT_EQ(panel.TakeLog(), "");
    slot.Dispose();
    slot.Dispose();
    EXPECT_FALSE(slot.IsValid());
    EXPECT_EQ(slot.SubscribeOn("id", redraw), nullptr);
}

TEST(Slot, MayOutliveItsNotifierAndItsListeners) {
    auto notifier = std::make_unique<Notifier>();
    auto panel = std::make_unique<Panel>();
    Slot slot(*notifier);
    slot.SubscribeOn("id", {panel.get(), &Panel::Redraw});
    // The subscription stays in the notifier, but the next Trigger must not call into the
    // destroyed panel.
    panel.reset();
    notifier->Trigger("id");
    notifier.reset();
    EXPECT_FALSE(slot.IsValid());
}

}  // namespace
}  // namespace Brimwick::Events
