/*
 * Measures how fast the server stores and fetches a player's document: alone, while others sign
 * in, and for 1,000 connections at once. The first three benchmarks talk to the Server through a
 * TestDevice, the last one through HttpServer and raw connections. Those that store alternate
 * between two documents, so that a store never repeats the one before it by the same player. An
 * answer to a store other than 200 ends the run with an exception.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include <atomic>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/App.h"
#include "server/HttpServer.h"
#include "support/RawConnection.h"
#include "support/TemporaryFolder.h"
#include "support/TestDevice.h"

namespace Qarn {
namespace {

// The document of somebody who has played for years: 140 kB.
std::string Document(int number) {
    Json cards = Json::Array();
    for (int i = 0; i < 1750; ++i) {
        // Card 301, for example, is TOWER_1 with rank 0, level 1 and 7 duplicates. The names
        // repeat after 300 cards, so each occurs five or six times.
        cards.Append(Json::Object("Base", fmt::format("TOWER_{}", i % 300), "Rarity", "RARE", "Rank", i % 7, "Level",
                                  i % 50, "Dups", i * 7 % 100));
    }
    return PrintJson(Json::Object("Number", number, "FuseEvolveCards", Json::Object("CardLumps", std::move(cards))));
}

std::string BodyWith(const std::string& document) {
    // The document travels as a JSON string, not as a nested object: Json(document) wraps the
    // text, and PrintJson adds the quotes and escapes.
    return "{\"state\":" + PrintJson(Json(document)) + ",\"orders\":[],\"logentries\":[]}";
}

struct HostedServer {
    Engine::App app;
    Engine::TemporaryFolder folder;
    // Comes after the folder, because its database lies in there. Members go in reverse order, so
    // the server is gone before the folder is.
    Server server{TestSetup(folder.Path() + "/server.db")};
};

// Should take less than 10 ms, including the disk.
void StoreDocument(benchmark::State& state) {
    HostedServer hosted;
    TestDevice device(hosted.server);
    device.CreateUser();
    const std::string bodies[] = {BodyWith(Document(0)), BodyWith(Document(1))};
    std::size_t i = 0;
    for (auto _ : state) {
        // The index is raised first, so bodies[1] goes out first, then bodies[0].
        if (device.Post("/save", bodies[++i % 2], true).status != 200) throw std::runtime_error("not stored");
    }
    state.counters["bytes"] = static_cast<double>(bodies[0].size());
}
BENCHMARK(StoreDocument)->Unit(benchmark::kMillisecond);

// Should take less than 5 ms.
void FetchDocument(benchmark::State& state) {
    HostedServer hosted;
    TestDevice device(hosted.server);
    device.CreateUser();
    device.Store(Document(0));
    for (auto _ : state) benchmark::DoNotOptimize(device.Load());
}
BENCHMARK(FetchDocument)->Unit(benchmark::kMillisecond);

// Meanwhile ten people sign in, again and again. Their devices hash the passwords. Should take less than 20 ms.
void StoreWhileTenSignIn(benchmark::State& state) {
    HostedServer hosted;
    TestDevice device(hosted.server);
    device.CreateUser();
    const std::string bodies[] = {BodyWith(Document(0)), BodyWith(Document(1))};
    std::atomic<bool> isOver = false;
    // Counts the sign-ins of all threads together. Timing begins when the sum reaches ten, so that
    // the registrations at the start hardly weigh on the result.
    std::atomic<int> signIns = 0;
    std::vector<std::thread> people;
    for (int i = 0; i < 10; ++i) {
        // The number is copied because the loop goes on changing it; the server and the two
        // atomics are shared by reference.
        people.emplace_back([&, i] {
            TestDevice person(hosted.server);
            person.CreateUser();
            const std::string request =
                PrintJson(Json::Object("Email", fmt::format("player{}@example.com", i), "Password", "hash"));
            const Json answer = ParseJson(person.Post("/sign-in/register", request).body);
            person.Get(answer["Message"]["Secret"].AsText());  // the link in the e-mail
            while (!isOver) {
                const bool isIn = ParseJson(person.Post("/sign-in/email", request).body).Has("Token");
                if (!isIn) throw std::runtime_error("a player can't sign in");
                ++signIns;
            }
        });
    }
    while (signIns < 10) std::this_thread::yield();
    std::size_t i = 0;
    for (auto _ : state) {
        if (device.Post("/save", bodies[++i % 2], true).status != 200) throw std::runtime_error("not stored");
    }
    isOver = true;
    // The threads use the server and the atomics of this function, so they must end before it
    // returns. After this the count no longer changes either.
    for (std::thread& person : people) person.join();
    state.counters["sign-ins"] = benchmark::Counter(signIns, benchmark::Counter::kIsRate);
}
BENCHMARK(StoreWhileTenSignIn)->Unit(benchmark::kMillisecond)->UseRealTime();

// 1,000 players store at the same time. Should be more than 300 stores a second.
void StoreFromManyPlayers(benchmark::State& state) {
    constexpr int Players = 1000;
    HostedServer hosted;
    const HttpServer http(hosted.server, 0);
    const std::string bodies[] = {BodyWith(Document(0)), BodyWith(Document(1))};
    std::vector<RawConnection> connections;
    // requests[version][i] is the finished text for player i. Preparing both versions here leaves
    // only sending and reading to the timed loop.
    std::vector<std::string> requests[2];
    for (int i = 0; i < Players; ++i) {
        TestDevice device(hosted.server);
        device.CreateUser();
        for (int version : {0, 1}) requests[version].push_back(TextOfStore(device, bodies[version]));
    }
    for (int i = 0; i < Players; ++i) connections.emplace_back(http.Port());  // it closes those that stay idle
    std::size_t round = 0;
    for (auto _ : state) {
        const std::vector<std::string>& current = requests[++round % 2];
        // All requests are sent before the first answer is read, so that up to 1,000 of them wait
        // at the server together.
        for (int i = 0; i < Players; ++i) connections[i].Send(current[i]);
        for (const RawConnection& connection : connections) {
            if (connection.ReadStatus() != 200) throw std::runtime_error("not stored");
        }
    }
    // One iteration counts as 1,000 stores, so the reported items per second are stores per
    // second.
    state.SetItemsProcessed(state.iterations() * Players);
}
// Real time includes the waiting for answers, which the processor time of this thread would leave
// out.
BENCHMARK(StoreFromManyPlayers)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(4);

}  // namespace
}  // namespace Qarn
