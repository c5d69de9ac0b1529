/*
 * Times walking, line and position queries on a collision map, routes through a graph, and lookups
 * along a pathway. Most benchmarks build their map or path once and hand a query to Measure, which
 * calls it with pairs of random points and reports allocations besides the time. GraphRoute has
 * its own loop, because it needs pairs of node numbers instead of points.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <string>

#include "data/rowformat/RowReader.h"
#include "engine/base/Random.h"
#include "levels/geometry/CollisionMapLevelData.h"
#include "levels/geometry/GraphHelper.h"
#include "support/Allocations.h"
#include "support/Row.h"

// The hot queries of a battle, on maps as large as a level can have. Each measures 1,000 calls.
namespace Qarn {
namespace {

using Engine::Vec2;

constexpr int CALLS = 1000;
constexpr int COLUMNS = 128, ROWS = 96;
constexpr float CELL = 8;

// Scales to the whole map, which is 128 * 8 = 1024 wide and 96 * 8 = 768 high.
Vec2 RandomPoint(Engine::Random& random) {
    const float x = random.Float() * COLUMNS * CELL;
    return {x, random.Float() * ROWS * CELL};
}

std::vector<Vec2> RandomPoints() {
    // The fixed seed gives each benchmark the same points, so that results can be compared.
    Engine::Random random(1);
    std::vector<Vec2> points(CALLS);
    std::ranges::generate(points, [&] { return RandomPoint(random); });
    return points;
}

// Walls with a gap at alternating ends, every 16 columns.
CollisionMapLevelData MapWithWalls() {
    std::string cells(COLUMNS * ROWS, '!');
    for (int x = 16; x < COLUMNS; x += 16) {
        // Cells are stored row by row. The wall at x = 16 fills rows 0 to 79 and leaves 80 to 95
        // open; the one at x = 32 fills rows 16 to 95 and leaves 0 to 15 open. A path across the
        // map therefore has to wind up and down.
        for (int y = 0; y < ROWS - 16; ++y) cells[x + (x % 32 ? y : y + 16) * COLUMNS] = '"';
    }
    return CollisionMapLevelData({COLUMNS, ROWS}, {CELL, CELL}, cells);
}

// 15 x 17 nodes, each connected with the eight around it.
GraphLevelData Grid() {
    std::string row = "graph";
    for (int i = 0; i < 255; ++i) {
        const int x = i % 15, y = i / 15;
        row += " " + std::to_string(i) + " " + std::to_string(x * 70) + ".0 " + std::to_string(y * 45) + ".0 1 0";
        for (int j = 0; j < 255; ++j) {
            // Nodes at the border get fewer neighbours: node 0 gets 1, 15 and 16.
            if (i != j && std::abs(j % 15 - x) <= 1 && std::abs(j / 15 - y) <= 1) row += " " + std::to_string(j);
        }
        // Node numbers end at 254, so 255 can't be confused with a neighbour.
        row += " 255";
    }
    GraphLevelData graph;
    Row words(row);
    RowReader reader(words);
    ReadValue(reader, graph);
    return graph;
}

// Nothing should be allocated. A path should take less than 0.1 ms, and everything else less than a microsecond.
template <class Query>
void Measure(benchmark::State& state, Query query) {
    const std::vector<Vec2> points = RandomPoints();
    const auto callAll = [&] {
        // Each point is paired with the next, and the last one with the first, so 1,000 points are
        // enough for 1,000 pairs.
        for (int i = 0; i < CALLS; ++i) benchmark::DoNotOptimize(query(points[i], points[(i + 1) % CALLS]));
    };
    callAll();  // memory that is kept for later calls doesn't count
    const std::size_t before = Allocations();
    for (auto _ : state) callAll();
    // An average for one iteration, which is 1,000 calls, not for one call. It is reported and
    // doesn't fail the benchmark.
    state.counters["allocations"] =
        static_cast<double>(Allocations() - before) / static_cast<double>(state.iterations());
}

void WalkPath(benchmark::State& state) {
    const CollisionMapLevelData map = MapWithWalls();
    // Lives outside the query, so that its memory can be reused by the next call.
    std::vector<Vec2> path;
    Measure(state, [&](const Vec2& a, const Vec2& b) { return map.GenerateWalkPath(a, b, path); });
}
BENCHMARK(WalkPath)->Unit(benchmark::kMillisecond);

void LineClear(benchmark::State& state) {
    const CollisionMapLevelData map = MapWithWalls();
    Measure(state, [&](const Vec2& a, const Vec2& b) { return map.LineClearFrom(a, b); });
}
BENCHMARK(LineClear)->Unit(benchmark::kMicrosecond);

void MakeValid(benchmark::State& state) {
    const CollisionMapLevelData map = MapWithWalls();
    Measure(state, [&](Vec2 a, const Vec2&) { return map.MakeValid(a); });
}
BENCHMARK(MakeValid)->Unit(benchmark::kMicrosecond);

void BlockedOrOutside(benchmark::State& state) {
    const CollisionMapLevelData map = MapWithWalls();
    Measure(state, [&](const Vec2& a, const Vec2&) { return map.BlockedOrOutside(a); });
}
BENCHMARK(BlockedOrOutside)->Unit(benchmark::kMicrosecond);

void GraphRoute(benchmark::State& state) {
    const GraphLevelData graph = Grid();
    Engine::Random random(1);
    for (auto _ : state) {
        for (int i = 0; i < CALLS; ++i) {
            // The generator runs on through all iterations, so each one asks for other routes.
            // Drawing the numbers is part of the measured time.
            benchmark::DoNotOptimize(GraphHelper::NodesFrom(graph, random.Next(255), random.Next(255)));
        }
    }
}
BENCHMARK(GraphRoute)->Unit(benchmark::kMillisecond);

// A pathway with 40 nodes.
Pathway LongPathway() {
    std::vector<PathNode> nodes;
    // A zigzag: y climbs from 400 to 700 in steps of 50, then falls back to 400 at every seventh
    // node.
    for (int i = 0; i < 40; ++i) nodes.push_back({.index = i, .point = {i * 25, 400 + i % 7 * 50}});
    return Pathway(std::move(nodes));
}

void PathwayNearestIndex(benchmark::State& state) {
    const Pathway path = LongPathway();
    Measure(state, [&](const Vec2& a, const Vec2&) { return path.GetNearestIndex(a); });
}
BENCHMARK(PathwayNearestIndex)->Unit(benchmark::kMicrosecond);

void PathwayPointAtDistance(benchmark::State& state) {
    const Pathway path = LongPathway();
    // The x of a random point serves as the distance. The pathway is about 3,400 long, with 34
    // steps of 56 and 5 of 301, so distances up to 1,024 lie in its first third.
    Measure(state, [&](const Vec2& a, const Vec2&) { return path.PointAtDistance(a.x); });
}
BENCHMARK(PathwayPointAtDistance)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Qarn
