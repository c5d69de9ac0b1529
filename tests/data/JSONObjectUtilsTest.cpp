/*
 * Checks the functions that turn single values, lists, sets and dictionaries into Json and back.
 * Most tests pair a save with a load, then pin down what happens to missing, malformed and
 * repeated input. A missing value, written Json(), often gives a default or an empty container,
 * while a value of the wrong kind mostly throws. The exact printed texts matter, because saved
 * data has to stay readable.
 */
#include "data/json/JSONObjectUtils.h"

#include <gmock/gmock.h>

#include <cmath>

#include "data/json/JsonText.h"
#include "support/Zone.h"

namespace Qarn {
namespace {

using namespace JSONObjectUtils;
using Engine::Color;
using Engine::DateKind;
using Engine::DateTime;
using Engine::TimeSpan;
using Engine::Vec2;
using testing::ElementsAre;
using testing::Pair;

ENGINE_ENUM(Difficulty, std::int32_t, NONE, NORMAL, HARD = 10)

TEST(JSONObjectUtils, DatesKeepTheirInstantAndStayUnsetEverywhere) {
    // The saved text ends in .1234567, so one unit of this TimeSpan is 100 nanoseconds and the
    // date uses all seven decimal places.
    const DateTime date = DateTime(2024, 3, 5, 7, 8, 9, DateKind::Utc) + TimeSpan(1234567);
    for (const char* zone : {"UTC", "CET-1CEST,M3.5.0,M10.5.0/3", "PST8PDT,M3.2.0,M11.1.0", "NPT-5:45"}) {
        // The zone has to be set before date.ToLocal() runs in the loop below, since that result
        // depends on it.
        const Engine::Zone deviceZone(zone);
        for (const DateTime& saved : {date, date.ToLocal()}) {
            const DateTime loaded = LoadDateTime(SaveDateTime(saved));
            EXPECT_EQ(loaded, date) << zone;
            EXPECT_EQ(loaded.Kind(), DateKind::Utc);
        }
        // An unset date must not become a set one when a zone's offset is applied to it.
        for (DateKind kind : {DateKind::None, DateKind::Utc, DateKind::Local}) {
            EXPECT_FALSE(LoadDateTime(SaveDateTime(DateTime().WithKind(kind))).IsSet()) << zone;
        }
    }
    {
        const Engine::Zone nepal("NPT-5:45");
        // A text without a zone suffix is taken as local time. Nepal is 5:45 ahead of UTC, so
        // 07:08:09 becomes 01:23:09.
        EXPECT_EQ(LoadDateTime("2024-03-05T07:08:09"), DateTime(2024, 3, 5, 1, 23, 9));
    }
    EXPECT_EQ(SaveDateTime(date).AsText(), "2024-03-05T07:08:09.1234567Z");
    EXPECT_THROW(LoadDateTime(Json()), JsonError);
    EXPECT_THROW(LoadDateTime("tomorrow"), JsonError);
}

TEST(JSONObjectUtils, TimeSpansAreMillisecondsInSinglePrecision) {
    EXPECT_EQ(PrintJson(SaveTimeSpan(TimeSpan::FromMinutes(1.5))), "90000");
    // 16,777,217 is 2^24 + 1, the first whole number that a float can't hold, so it is saved as
    // 16,777,216.
    EXPECT_EQ(SaveTimeSpan(TimeSpan::FromMilliseconds(16'777'217)).AsInt(), 16'777'216);
    // Halves round away from zero: 2.5 gives 3 and -2.5 gives -3, where rounding to even would
    // give 2 and -2.
    for (auto [saved, milliseconds] : {std::pair("2.5", 3), {"-2.5", -3}, {"0.4", 0}, {"8.64E+07", 86'400'000}}) {
        EXPECT_EQ(LoadTimeSpan(ParseJson(saved)).TotalMilliseconds(), milliseconds) << saved;
    }
    EXPECT_EQ(LoadTimeSpan(Json()), TimeSpan());
    EXPECT_ANY_THROW(LoadTimeSpan(NAN));
    // 1e15 milliseconds are 1e19 units of 100 nanoseconds, more than a signed 64-bit number holds.
    EXPECT_ANY_THROW(LoadTimeSpan(1e15));
}

TEST(JSONObjectUtils, ColoursAndVectors) {
    // Channels are clamped to 0..1 before they are scaled to bytes: 0.5 becomes 127.5, rounded to
    // 128 or 80 in hex, -1 becomes 00 and 2 becomes FF.
    EXPECT_EQ(SaveColor({1, 0.5f, -1, 2}).AsText(), "#FF8000FF");
    EXPECT_EQ(LoadColor("#FF8000FF"), (Color{1, 128 * 0.003921569f, 0, 1}));
    for (const Json& white : {Json(), Json("#GG0000"), Json("")}) EXPECT_EQ(LoadColor(white), Color());
    EXPECT_THROW(LoadColor(5), JsonError);

    EXPECT_EQ(PrintJson(SaveVector2({0.5f, 2})), R"({"x":0.5,"y":2})");
    EXPECT_EQ(LoadVector2(SaveVector2({0.5f, 2})), Vec2(0.5f, 2));
    EXPECT_EQ(LoadVector2(Json()), Vec2(0, 0));
    EXPECT_THROW(LoadVector2(Json::Object("x", 1)), JsonError);
}

TEST(JSONObjectUtils, EnumerationsAreNames) {
    Json json = Json::Object();
    SaveEnum(json, "a", Difficulty::HARD);
    // Saving under a key that exists adds a second member, and LoadEnum below reads the first one,
    // HARD.
    SaveEnum(json, "a", Difficulty::NORMAL);
    json.Add("empty", "");
    json.Add("number", 10);
    EXPECT_EQ(PrintJson(json), R"({"a":"HARD","a":"NORMAL","empty":"","number":10})");

    EXPECT_EQ(LoadEnum(json, "a", Difficulty::NONE), Difficulty::HARD);
    EXPECT_EQ(LoadEnum(json, "b", Difficulty::NORMAL), Difficulty::NORMAL);
    // The default stands in only for a missing key. A member that is present but no known name
    // throws, and so does a missing object.
    EXPECT_ANY_THROW(LoadEnum(json, "empty", Difficulty::NONE));
    EXPECT_ANY_THROW(LoadEnum(json, "number", Difficulty::NONE));
    EXPECT_ANY_THROW(LoadEnum(Json(), "a", Difficulty::NONE));
    EXPECT_ANY_THROW(SaveEnum(json, "b", static_cast<Difficulty>(7)));
    EXPECT_EQ(StringEnumMapper::TryParseEnumString<Difficulty>("hard"), std::nullopt);
}

TEST(JSONObjectUtils, TheServersEnumerationsAreNumbers) {
    // 4294967297 is 2^32 + 1, so its low 32 bits give 1, which is NORMAL. A number without an
    // enumerator, such as 99, leaves the variable as it was, but 10.0 counts as no whole number
    // and sets NONE.
    const Json json = ParseJson(R"({"hard": 10, "unknown": 99, "wrapped": 4294967297, "float": 10.0})");
    Difficulty difficulty = Difficulty::NORMAL;
    for (const char* key : {"none", "unknown"}) EXPECT_FALSE(GetFieldAsInt(json, difficulty, key)) << key;
    EXPECT_EQ(difficulty, Difficulty::NORMAL);
    EXPECT_TRUE(GetFieldAsInt(json, difficulty, "hard"));
    EXPECT_EQ(difficulty, Difficulty::HARD);
    EXPECT_TRUE(GetFieldAsInt(json, difficulty, "wrapped"));
    EXPECT_EQ(difficulty, Difficulty::NORMAL) << "numbers have 32 bits";
    EXPECT_TRUE(GetFieldAsInt(json, difficulty, "float"));
    EXPECT_EQ(difficulty, Difficulty::NONE);
}

TEST(JSONObjectUtils, Lists) {
    const Json mixed = ParseJson(R"([1, 2.5, "3"])");
    // Elements of another kind turn into 0 or an empty text instead of being dropped, so positions
    // in the list are kept.
    EXPECT_THAT(LoadIntegersFromArray(mixed), ElementsAre(1, 0, 0));
    EXPECT_THAT(LoadStringsFromArray(mixed), ElementsAre("", "", "3"));
    EXPECT_THAT(LoadEnumsFromArray<Difficulty>(Json::Array("HARD", "NONE")),
                ElementsAre(Difficulty::HARD, Difficulty::NONE));
    EXPECT_THAT(LoadFromArray<TimeSpan>(Json::Array(2)), ElementsAre(TimeSpan::FromMilliseconds(2)));
    EXPECT_THAT(LoadFromArray<float>(Json::Object("a", 1, "a", 2)), ElementsAre(1, 2));

    EXPECT_TRUE(LoadFromArray<float>(Json()).empty());
    // An explicit null is not the same as a missing value: it throws, where the missing one gives
    // an empty list.
    EXPECT_THROW(LoadFromArray<float>(nullptr), JsonError);

    // A converter can leave an item out by returning a missing Json.
    const auto unlessZero = [](int item) { return item ? Json(item) : Json(); };
    EXPECT_EQ(PrintJson(SaveToArray(std::vector{1, 0, 2}, unlessZero)), "[1,2]");
    EXPECT_EQ(PrintJson(SaveEnumsToArray(std::vector{Difficulty::HARD})), R"(["HARD"])");
}

TEST(JSONObjectUtils, SetsAndDictionaries) {
    const auto numbers = LoadHashSetFromStringsArray<int>(Json::Array("2", "1", "2"));
    // The set keeps the order of first appearance, so "2", "1", "2" gives 2, 1.
    EXPECT_THAT(numbers, ElementsAre(2, 1));
    EXPECT_EQ(PrintJson(SaveHashSetToStringsArray(numbers)), R"(["2","1"])");

    const Json json = ParseJson(R"({"HARD": [1], "NONE": []})");
    const auto byDifficulty = LoadEnumKeyDictionary<Difficulty, std::vector<int>>(json);
    EXPECT_THAT(byDifficulty,
                ElementsAre(Pair(Difficulty::HARD, ElementsAre(1)), Pair(Difficulty::NONE, ElementsAre())));
    EXPECT_EQ(PrintJson(SaveEnumKeyDictionary(byDifficulty)), R"({"HARD":[1],"NONE":[]})");

    EXPECT_TRUE((LoadDictionary<int, int>(Json()).IsEmpty()));
    EXPECT_THROW(LoadStringKeyDictionary<int>(Json::Array()), JsonError);
    EXPECT_THROW(LoadStringKeyDictionary<int>(Json::Object("A", 1, "A", 2)), JsonError);
    EXPECT_THROW((LoadEnumKeyDictionary<Difficulty, int>(Json::Object("hard", 1))), JsonError);
}

// Runs of digits compare as numbers, so b9 and b9a come before b10, and case is ignored, so Y1
// falls between y and z. Objects inside arrays are sorted too, but the arrays keep their order,
// and equal keys stay in their original sequence.
TEST(JSONObjectUtils, SortsKeysInNaturalOrder) {
    Json json = ParseJson(
        R"({"b10": [{"y": 1, "x": 2}, 0], "b9": 1, "a": {"z": 1, "y": 2, "Y1": 3}, "b": 0, "b9": 2, "b9a": 0})");
    SortKeys(json);
    EXPECT_EQ(PrintJson(json), R"({"a":{"y":2,"Y1":3,"z":1},"b":0,"b9":1,"b9":2,"b9a":0,"b10":[{"x":2,"y":1},0]})");

    // 3000000000 is beyond the largest 32-bit int, 2147483647. The failed sort must leave the
    // members in their old order.
    Json tooLong = Json::Object("a3000000000", 1, "a1", 2);
    EXPECT_ANY_THROW(SortKeys(tooLong));
    EXPECT_EQ(PrintJson(tooLong), R"({"a3000000000":1,"a1":2})");
}

}  // namespace
}  // namespace Qarn
