/*
 * Checks Promise with callbacks and in coroutines, and how results of worker threads reach the
 * main thread. Settling a promise runs on at once into those who await it or called Then, so many
 * tests expect results right after Resolve. Results of workers arrive only when the App steps. The
 * fixture replaces the error reporter during each test, so errors that nobody handled end up in
 * reported.
 */
#include "engine/async/Promise.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <string>
#include <thread>

#include "engine/App.h"
#include "engine/async/MainThread.h"
#include "engine/async/Workers.h"
#include "engine/base/Errors.h"
#include "support/Await.h"

namespace Engine {
namespace {

// Collects reported errors.
class PromiseTest : public testing::Test {
protected:
    PromiseTest()
        : before_(SetErrorReporter([this](std::exception_ptr error) { reported += MessageOf(error) + ";"; })) {}
    // The reporter captures this, so it must not stay in place after the fixture is gone.
    ~PromiseTest() override { SetErrorReporter(before_); }

    std::string reported;

private:
    ErrorReporter before_;
};

template <class T>
Promise<T> Doubled(Promise<T> input) {
    // An error of input is thrown here and becomes the error of the returned promise.
    co_return 2 * co_await input;
}

TEST_F(PromiseTest, ResumesThoseWhoAwait) {
    App app;
    Promise<int> input;
    auto output = Doubled(Doubled(input));
    EXPECT_FALSE(output.IsSettled());
    // Runs through both coroutines before it returns: 3, 6, 12.
    input.Resolve(3);
    int value = 0;
    output.Then([&](int result) { value = result; });
    EXPECT_EQ(value, 12);
    EXPECT_THROW(input.Resolve(4), std::logic_error);

    const Promise<> elsewhere;
    // Only the main thread may settle a promise; the refused attempt leaves it pending.
    std::thread([&] { EXPECT_THROW(elsewhere.Resolve(), std::logic_error); }).join();
    EXPECT_FALSE(elsewhere.IsSettled());
}

TEST_F(PromiseTest, ReportsUnhandledErrorsOnce) {
    App app;
    {
        Promise<int> input;
        std::string caught;
        Doubled(input).Catch([&](std::exception_ptr error) {
            caught = MessageOf(error);
            return 0;
        });
        // Nobody handles the error of this second promise. It is reported only when the promise
        // goes at the end of the scope, since a handler could still be added until then.
        auto copy = Doubled(input);
        EXPECT_FALSE(copy.TakeError());  // doesn't count as handled, because there is no error yet
        input.Reject(std::runtime_error("no luck"));
        EXPECT_EQ(caught, "no luck");
        EXPECT_EQ(reported, "");
    }
    EXPECT_EQ(reported, "no luck;");
}

struct Guest {
    Guest(std::string& log, const char* name) : log(log), name(name) {}
    ~Guest() { log += std::string(name) + " left; "; }
    std::string& log;
    const char* name;
};

TEST_F(PromiseTest, DestroysItsFrameBeforeOthersResume) {
    App app;
    std::string log;
    Promise<> door;
    // The lambda captures nothing and takes all it needs as parameters, because a coroutine frame
    // keeps its parameters but not the captures of its lambda.
    auto party = [](Promise<> door, std::string& log) -> Promise<> {
        // Lives in the coroutine frame, so its destructor logs the moment the frame is destroyed.
        Guest guest(log, "guest");
        co_await door;
    };
    party(door, log).Then([&] { log += "lights out; "; });
    door.Resolve();
    EXPECT_EQ(log, "guest left; lights out; ");
}

TEST_F(PromiseTest, ChainsPromisesAndMovesValues) {
    App app;
    Promise<std::unique_ptr<int>> input;
    std::string log;
    // The next callback gets the value of the returned promise, not the promise itself: 41 + 1 =
    // 42, which Finally passes on unchanged. The unique_ptr can't be copied, so the value must be
    // moved in.
    auto last = input.Then([](std::unique_ptr<int> value) { return Promise<int>::Resolved(*value + 1); })
                    .Finally([&] { log += "finally "; })
                    .Then([](int value) { return std::to_string(value); });
    input.Resolve(std::make_unique<int>(41));
    last.Then([&](std::string text) { log += text; });
    EXPECT_EQ(log, "finally 42");
}

TEST_F(PromiseTest, SettlesALongChain) {
    App app;
    const Promise<int> first;
    Promise<int> last = first;
    for (int i = 0; i < 100'000; ++i) last = last.Then([](int value) { return value + 1; });
    // Settles 100,000 links in one call. Doing it by recursion would nest calls for each link and
    // could exhaust the stack.
    first.Resolve(0);
    last.Then([](int value) { EXPECT_EQ(value, 100'000); });
    EXPECT_TRUE(last.IsResolved());
}

TEST_F(PromiseTest, OnlyItsCoroutineSettlesWhatItReturned) {
    App app;
    const Promise<> source;
    const Promise<> result = source.Then([] {});
    // The promise belongs to the Then that returned it, so nobody else may settle it. The attempt
    // must not spoil the later result.
    EXPECT_THROW(result.Resolve(), std::logic_error);
    source.Resolve();
    EXPECT_TRUE(result.IsResolved());
}

struct Shop : WeakTarget {
    explicit Shop(std::string& log) : log(log) {}
    void ShowPrice(int price) { log += std::to_string(price) + " "; }
    std::string& log;
};

TEST_F(PromiseTest, CallsBackOnlyWhileTheOwnerExists) {
    App app;
    for (const bool lives : {true, false}) {
        std::string log;
        auto shop = std::make_unique<Shop>(log);
        const Promise<int> price, offer;
        const auto shown = price.Then(shop.get(), &Shop::ShowPrice).Finally(shop.get(), [&] { log += "finally "; });
        const auto caught = offer.Catch(shop.get(), [&](std::exception_ptr) {
            log += "caught ";
            return 0;
        });
        // In the second round the owner dies before anything settles, so no callback may run.
        if (!lives) shop.reset();
        price.Resolve(5);
        offer.Reject(std::runtime_error("sold out"));
        EXPECT_EQ(log, lives ? "5 finally caught " : "");
        // Promises of skipped callbacks never resolve.
        EXPECT_EQ(shown.IsResolved(), lives);
        EXPECT_EQ(caught.IsResolved(), lives);
    }
    // Comes from the second round alone: its Catch was skipped, so the error remained unhandled.
    EXPECT_EQ(reported, "sold out;");
}

TEST_F(PromiseTest, AllGivesValuesInOrderAndTheFirstErrorAtOnce) {
    App app;
    Promise<int> a, b;
    std::vector<int> values;
    All(std::vector{a, b}).Then([&](std::vector<int> all) { values = all; });
    // Resolved in reverse, yet the values follow the order of the vector.
    b.Resolve(2);
    a.Resolve(1);
    EXPECT_EQ(values, (std::vector{1, 2}));

    Promise<int> never, broken;
    auto both = All(std::vector{never, broken});
    broken.Reject(std::runtime_error("broken"));
    EXPECT_TRUE(both.IsRejected());
    // Taking the error counts as handling it, which is why nothing is reported below.
    EXPECT_EQ(MessageOf(both.TakeError()), "broken");
    EXPECT_TRUE(All(std::vector<Promise<>>{}).IsResolved());
    EXPECT_EQ(reported, "");
    // A late result must do no harm after All has already failed.
    never.Resolve(0);
}

TEST_F(PromiseTest, WorkersSettleOnTheMainThread) {
    App app;
    bool onMainThread = false;
    std::string caught;
    auto good = Workers::Run([] {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return MainThread::IsCurrent();
    });
    auto bad = Workers::Run([] { throw std::runtime_error("worker fell"); });
    auto seen = good.Then([&](bool workedThere) { onMainThread = !workedThere && MainThread::IsCurrent(); });
    auto fallen = bad.Catch([&](std::exception_ptr error) { caught = MessageOf(error); });
    Workers::Finish();
    // The work is done, but its results wait for the next step of the App.
    EXPECT_FALSE(good.IsSettled() || bad.IsSettled());
    app.Step(0.01f);
    EXPECT_TRUE(onMainThread);
    EXPECT_EQ(caught, "worker fell");
}

struct Letter {
    std::string address, text;
};

// Some compilers destroy such temporaries twice.
TEST_F(PromiseTest, AwaitsWhatTakesTemporaries) {
    App app;
    const auto send = [](Letter letter) -> Promise<std::string> { co_return letter.address + ": " + letter.text; };
    const auto write = [](auto send, std::string name) -> Promise<std::string> {
        // The first operand is false, so the second co_await runs as well and isLong becomes true.
        const bool isLong = co_await Promise<bool>::Resolved(false) || co_await Promise<bool>::Resolved(true);
        const std::string greeting = co_await Promise<>::Resolved().Then([name] { return "Dear " + name; });
        co_return isLong ? co_await send({.address = name, .text = greeting}) : greeting;
    };
    std::string letter;
    // The name is too long for the usual small string buffers, so destroying a temporary twice
    // would free its memory twice.
    write(send, "Captain Longbeard of the seven hills").Then([&](std::string sent) { letter = sent; });
    EXPECT_EQ(letter, "Captain Longbeard of the seven hills: Dear Captain Longbeard of the seven hills");
}

struct Document {
    explicit Document(int& copies) : copies(copies) {}
    Document(const Document& other) : copies(other.copies) { ++copies; }
    // Moves aren't counted.
    Document(Document&&) = default;
    int& copies;
};

TEST_F(PromiseTest, CopiesValuesOnlyIfTheyAreShared) {
    App app;
    int copies = 0;
    const auto read = [](int& copies) -> Promise<Document> {
        co_return co_await Workers::Run([&copies] { return Document(copies); });
    };
    // The promise has a single user, so the document can be moved all the way from the worker to
    // the callback.
    auto whole = read(copies).Then([](const Document&) {});
    StepWhile(app, [&] { return !whole.IsSettled(); });
    EXPECT_EQ(copies, 0);

    const auto shared = read(copies);
    auto first = shared.Then([](const Document&) {}), second = shared.Then([](const Document&) {});
    StepWhile(app, [&] { return !first.IsSettled() || !second.IsSettled(); });
    // Two callbacks use the same promise, which must keep its value, so each gets a copy.
    EXPECT_EQ(copies, 2);
}

TEST_F(PromiseTest, AnAppCanEndDuringWork) {
    std::string log;
    // Declared outside the scope, like log, because both are still used while the App ends.
    std::atomic<bool> began = false;
    {
        App app;
        for (int i = 0; i < 100; ++i) {
            auto work = [](std::string& log, std::atomic<bool>& began) -> Promise<> {
                Guest guest(log, "guest");
                co_await Workers::Run([&began] {
                    began = true;
                    std::this_thread::sleep_for(std::chrono::milliseconds(1));
                });
                // Would show that a coroutine was resumed. The end of the App must destroy the
                // waiting frames instead, which makes their guests leave.
                log += "never reached; ";
            };
            work(log, began);
        }
        while (!began) std::this_thread::yield();
    }
    // One text per coroutine: a lost frame would leave fewer, a frame destroyed twice more.
    std::string allLeft;
    for (int i = 0; i < 100; ++i) allLeft += "guest left; ";
    EXPECT_EQ(log, allLeft);
}

}  // namespace
}  // namespace Engine
