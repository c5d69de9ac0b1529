/*
 * Feeds 5,000 randomly damaged copies of one JSON text through parsing, printing, loading and
 * saving. Each round either gets through all the steps or ends in a JsonError, and another
 * exception type would fail the test. The two counters prove that enough texts survive the damage
 * to reach the later steps.
 */
#include <gtest/gtest.h>

#include "data/json/JsonFields.h"
#include "data/json/JsonRecord.h"
#include "data/json/JsonText.h"
#include "support/CapturedLog.h"
#include "support/DamagedText.h"

namespace Qarn {
namespace {

ENGINE_ENUM(Slot, std::int32_t, DAILY, CARD, MATERIAL)

struct Offer : JsonRecord {
    std::string id;
    Slot slot{};
    int weight = 0;
    Engine::TimeSpan duration;
    Engine::DateTime start;
    Engine::Color color;
    Engine::Vec2 position{0};
    std::vector<int> levels;
    Engine::OrderedSet<std::string> tags;
    Engine::OrderedMap<Slot, float> prices;
    std::vector<Offer> next;

    void Fields(JsonFields& f) override {
        f("Id", id)("Slot", slot)("Weight", weight)("Duration", duration)("Start", start)("Color", color);
        f("Place", position)("Levels", levels)("Tags", tags)("Prices", prices)("Next", next);
    }
};

constexpr const char* File = R"(
{   // one value of each type
    "Id": "caf\u00e9 \"\ud83d\ude00\"", "Slot": "CARD", "Weight": -12, "Duration": 8.64E+07,
    "Start": "2024-03-05T07:08:09.1234567Z", "Color": "#FF8000FF", "Place": {"x": 0.5, "y": 2},
    "Levels": [1, 20, 300], "Tags": ["new", "hot", "new"], "Prices": {"DAILY": 1, "MATERIAL": 2.5},
    "Next": [{"Id": "", "Weight": 9223372036854775807, "Next": []}, {"Repeatable": true, "Goods": null},],
})";

TEST(DamagedJson, IsReadOrThrowsAJsonError) {
    Engine::Random random(1);
    int read = 0, loaded = 0;
    for (int i = 0; i < 5'000; ++i) {
        const Engine::CapturedLog log;
        const std::string text =
            DamagedText(File, {"{", "}", "[", "]", ",", ":", "\"", "\\", "//", "/*", "-", "9", ".", "e9"}, random);
        try {
            const Json json = ParseHandwrittenJson(text);
            ++read;
            // Both sides are printed and parsed once before the comparison, so rounding of numbers
            // in print affects them alike and only a difference between the two layouts fails.
            ASSERT_EQ(PrintJson(ParseJson(PrintPrettyJson(json))), PrintJson(ParseJson(PrintJson(json)))) << text;
            Offer offer;
            offer.Load(json);
            offer.Save();
            ++loaded;
        } catch (const JsonError&) {
        }
    }
    EXPECT_GT(read, 400);
    EXPECT_GT(loaded, 250);
}

}  // namespace
}  // namespace Qarn
