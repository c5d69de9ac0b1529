/*
 * Tests the strict parser, the handwritten variant and both printers against exact texts.
 * ParseJson refuses comments and trailing commas, which ParseHandwrittenJson accepts. Printing
 * normalises numbers and escapes, so the expected outputs define the format.
 */
#include "data/json/JsonText.h"

#include <gmock/gmock.h>

#include <cmath>

namespace Qarn {
namespace {

using testing::HasSubstr;
using testing::ThrowsMessage;

TEST(JsonText, ParsesJsonAndPrintsItCompactly) {
    for (auto [text, printed] : {
             std::pair(" { \"b\" : [ ] , \"a\" : { } , \"b\" : null } \n", R"({"b":[],"a":{},"b":null})"),
             {"[true, false]", "[true,false]"},
             {"[-0, 9007199254740993]", "[0,9007199254740993]"},
             {"[90000.0, 0.50, 86400000.0, 16777217.5]", "[90000,0.5,8.64E+07,1.677722E+07]"},
             {R"("\"\\\/\b\n\t \u00e9 \ud83d\ude00")", "\"\\\"\\\\/\\u0008\\n\\u0009 \u00e9 \U0001F600\""},
             {"[0.1234567890123456789012, 20.00000000000000000001, 99999999999999999999]", "[0.1234568,20,1E+20]"},
             {R"("\ud83d \ude00\\ud83d\ud83d\ude00")", "\"\uFFFD \uFFFD\\\\ud83d\U0001F600\""},
             {"\"\"", "\"\""},
         }) {
        EXPECT_EQ(PrintJson(ParseJson(text)), printed);
        // Printed text must survive another round unchanged.
        EXPECT_EQ(PrintJson(ParseJson(printed)), printed);
    }
}

TEST(JsonText, ThrowsForInvalidJson) {
    for (const char* text : {"",      " ",       "[1,]",       "[1 2]",     "{\"a\":1,}", "{\"a\" 1}", "{a:1}", "[1",
                             "[1]]",  "\"a\" b", "nul",        "[nulx]",    "[tru]",      "[01]",      "[1.]",  "[+1]",
                             "[NaN]", "[\"a]",   "[\"a\nb\"]", "[\"\\x\"]", "[\"\xff\"]", "// why\n1", "[1] //"}) {
        EXPECT_THROW(ParseJson(text), JsonError) << text;
    }
}

TEST(JsonText, ErrorsHaveLineAndColumn) {
    for (auto [text, error] : {
             std::pair("{\n\"a\": 1\n\"b\": 2}", "line 3, column 1: ',' or '}' was expected"),
             {"{\n  \"a\": [1, 2", "line 2, column 13: the JSON ends too early"},
             {"{\n\"a\": \"b", "line 2, column 8: the JSON ends too early"},
             {"[\n\"\u00e9\", b]", "line 2, column 6: a value was expected"},
             {"[\n/* a\n */ 1\n2]", "line 4, column 1: ',' or ']' was expected"},
             {"[\n\"a\",\n\"b,\n\"c\"]", "line 3, column 4: a text may hold no line end"},
         }) {
        EXPECT_THAT([&] { ParseHandwrittenJson(text); }, ThrowsMessage<JsonError>(HasSubstr(error)));
    }
}

// A leading byte order mark is skipped, and comment marks inside a text are ordinary characters.
// Just one trailing comma is allowed, so "[1,,]" still throws.
TEST(JsonText, HandwrittenJsonMayHaveCommentsAndTrailingCommas) {
    for (auto [text, printed] : {
             std::pair("\uFEFF[1, 2, // the last one\n /* , */ ]", "[1,2]"),
             {"// on top\n{\"a\": [{},], /* b\n */ }", R"({"a":[{}]})"},
             {R"({"url": "http://x/*.*", "quote": "\",]//\\" /**/ , })",
              R"({"url":"http://x/*.*","quote":"\",]//\\"})"},
             {"1 // no line end", "1"},
         }) {
        EXPECT_EQ(PrintJson(ParseHandwrittenJson(text)), printed);
    }
    for (const char* text : {"[1,,]", "{,\"a\" 1}", "[1 /* 2]", "[1 / 2]", "/"}) {
        EXPECT_THROW(ParseHandwrittenJson(text), JsonError) << text;
    }
}

TEST(JsonText, PrintsWithIndentation) {
    EXPECT_EQ(PrintPrettyJson(Json::Object("a", Json::Array(1, "b"), "c", Json::Object())),
              R"({
    "a": [
        1,
        "b"
    ],
    "c": {}
})");
}

TEST(JsonText, PrintsOnlyValidJson) {
    // JSON has no form for NaN or infinity, so they become null. The stray byte ff and the cut-off
    // sequence c3 are each replaced by U+FFFD.
    EXPECT_EQ(PrintJson(Json::Array(NAN, INFINITY, "\x01\xff\xc3")), "[null,null,\"\\u0001\uFFFD\uFFFD\"]");
}

}  // namespace
}  // namespace Qarn
