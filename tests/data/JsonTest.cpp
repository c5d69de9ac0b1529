/*
 * Tests the Json value itself: member order, number conversion, access to the wrong kind and the
 * limit on nesting. Lookups of absent members give a missing value that can be indexed further,
 * whereas reading a value as another kind throws.
 */
#include "data/json/Json.h"

#include <gtest/gtest.h>

#include "data/json/JsonText.h"

namespace Qarn {
namespace {

TEST(Json, KeepsRepeatedMembersInOrder) {
    Json object = Json::Object("a", 1, "k", "first", "k", "second", "b", Json::Array(true, nullptr));
    EXPECT_EQ(object["k"].AsText(), "first");

    // Set removes the first member with the key and appends the new one at the end, so the second
    // "k" survives. The next call passes a key taken from the object that it changes.
    object.Set("k", 0.5);
    object.Set(object.Keys()[0], 2);
    object.Add("c", Json());  // does nothing
    EXPECT_EQ(PrintJson(object), R"({"k":"second","b":[true,null],"k":0.5,"a":2})");
    EXPECT_FALSE(object["K"].Exists());
    EXPECT_FALSE(object["b"]["k"][7].Exists());
}

TEST(Json, NumbersAreWholeAsWrittenAndFloatsOtherwise) {
    struct Case {
        const char* text;
        std::optional<std::int64_t> integer;
        std::int32_t asInt;
        float asFloat;
    };
    // Whole numbers that fit 64 bits are cut to their low 32 bits, so INT64_MIN gives 0. Others
    // are floats, which are limited to the int range and truncated towards zero: -2.9 gives -2.
    for (const auto& [text, integer, asInt, asFloat] : std::initializer_list<Case>{
             {"16777217", 16777217, 16777217, 16777216.0f},
             {"-9223372036854775808", INT64_MIN, 0, -9.223372e18f},
             {"9223372036854775808", {}, INT32_MAX, 9.223372e18f},
             {"1.0", {}, 1, 1.0f},
             {"-2.9", {}, -2, -2.9f},
             {"3E2", {}, 300, 300.0f},
         }) {
        const Json json = ParseJson(text);
        EXPECT_EQ(json.Integer(), integer) << text;
        EXPECT_EQ(json.AsInt(), asInt) << text;
        EXPECT_FLOAT_EQ(json.AsFloat(), asFloat) << text;
    }
}

TEST(Json, ThrowsForAnotherKind) {
    const Json text("5"), number(5), object = Json::Object();
    EXPECT_THROW(text.AsInt(), JsonError);
    EXPECT_THROW(text.Values(), JsonError);
    EXPECT_THROW(number.AsText(), JsonError);
    EXPECT_THROW(number.AsBool(), JsonError);
    EXPECT_THROW(Json::Array().Keys(), JsonError);
    EXPECT_THROW(Json(nullptr).Values(), JsonError);
    EXPECT_THROW(Json().AsFloat(), JsonError);
    EXPECT_TRUE(Json().Keys().empty());
}

TEST(Json, LimitsItsNestingDepth) {
    Json tree;
    for (int i = 0; i < Json::MaxDepth; ++i) tree = Json::Array(std::move(tree));
    const std::string text = PrintJson(tree.Clone());
    EXPECT_EQ(PrintJson(ParseJson(text)), text);

    EXPECT_THROW(Json::Object("more", std::move(tree)), JsonError);
    EXPECT_THROW(ParseJson('[' + text + ']'), JsonError);
    // A million open brackets must end in an error before recursion could exhaust the stack.
    EXPECT_THROW(ParseJson(std::string(1'000'000, '[')), JsonError);
}

}  // namespace
}  // namespace Qarn
