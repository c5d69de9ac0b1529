/*
 * Checks how text turns into rows, and how the tokens of a row turn into numbers, colours, texts,
 * tags and the fields of a struct. The first test sends whole texts through Parse() into a
 * RowCollector. The others share a fixture that splits one string into a RowParams and captures
 * the log, where the number readers report a bad token before they return a default. Taking the
 * log must also empty it, because the exact comparisons expect just the messages since the last
 * Take().
 */
#include "data/rowformat/ZothgridFileParser.h"

#include <gmock/gmock.h>

#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "data/rowformat/RowKeywords.h"
#include "engine/base/Text.h"
#include "support/CapturedLog.h"
#include "support/RowCollector.h"

namespace Qarn {
namespace {

using testing::ElementsAre;
using testing::Eq;
using testing::HasSubstr;
using testing::Optional;

TEST(ZothgridFileParser, SplitsTextsIntoRows) {
    // Plays the part of an included file: for key "k" it parses the rows "k 1" and "k 2" into the
    // same row parser, so they show up in place of the "use" row.
    const ZothgridFileParser::UseFile useFile = [](std::string_view key, IZothgridRowParser& rowParser) {
        ZothgridFileParser::Parse(std::string(key) + " 1\n" + std::string(key) + " 2", rowParser, key);
    };
    struct Case {
        const char* text;
        std::vector<std::string> rows, rowsWithIncludes;
    };
    // A # starts a comment only as the first visible character of a line, so "x #y" keeps its
    // second token. The word "use" is matched by case, and only when a callback is given; a "use"
    // without a key then adds no row. A byte order mark is not part of the first token.
    for (const auto& [text, rows, rowsWithIncludes] : std::initializer_list<Case>{
             {"a 1\r\n\n# note\n  \t \nb\t\t2  3", {"a|1", "b|2|3"}, {"a|1", "b|2|3"}},
             {" x #y \n#x y\n # z\n", {"x|#y"}, {"x|#y"}},
             {"a\nuse k x\nb\nuse", {"a", "use|k|x", "b", "use"}, {"a", "k|1", "k|2", "b"}},
             {"Use k", {"Use|k"}, {"Use|k"}},
             {"\uFEFFa", {"a"}, {"a"}},
             {"", {}, {}},
         }) {
        RowCollector without, with;
        ZothgridFileParser::Parse(text, without, "");
        ZothgridFileParser::Parse(text, with, "", useFile);
        EXPECT_EQ(without.rows, rows) << text;
        EXPECT_EQ(with.rows, rowsWithIncludes) << text;
    }
}

class RowParamsTest : public testing::Test {
protected:
    // The tokens are views into text, which must outlive the row; the literals used here do. Each
    // call replaces the tokens member, so finish with one row before making the next.
    RowParams Row(std::string_view text) {
        tokens = Engine::Split(text, ' ');
        return RowParams(tokens);
    }

    std::vector<std::string_view> tokens;
    Engine::CapturedLog log;
};

TEST_F(RowParamsTest, ReadsNumbers) {
    struct Case {
        const char* token;
        std::int32_t asInt;
        float asFloat;
    };
    // Integers are cut towards zero, so 7.99 gives 7 and -0.5 gives 0. Commas are skipped, and
    // -3e9 is held at INT32_MIN because it lies below -2147483648.
    for (const auto& [token, asInt, asFloat] : std::initializer_list<Case>{
             {"7.99", 7, 7.99f},
             {"-0.5", 0, -0.5f},
             {"1,000", 1000, 1000},
             {"1e3", 1000, 1000},
             {"-3e9", INT32_MIN, -3e9f},
         }) {
        EXPECT_EQ(GetIntParam(Row(token), 0), asInt) << token;
        EXPECT_EQ(GetFloatParam(Row(token), 0), asFloat) << token;
    }
    EXPECT_EQ(log.Take(), "");

    const RowParams row = Row("2.5f");
    EXPECT_EQ(GetFloatParam(row, 0), 0);
    EXPECT_EQ(log.Take(), "ZothgridFileParser: failed to parse float param: '2.5f'\n");
    // With true as the last argument a trailing f is accepted. It is also removed from the stored
    // token, although the row is const, which the next line shows.
    EXPECT_EQ(GetFloatParam(row, 0, true), 2.5f);
    EXPECT_EQ(row[0], "2.5");
}

TEST_F(RowParamsTest, LogsMissingAndInvalidTokens) {
    const RowParams row = Row("key abc 1");
    struct Case {
        std::function<bool()> returnsDefault;
        const char* message;
    };
    // The row has the indices 0 to 2, so 3 and -1 are out of bounds. GetVector2 reads its x from
    // token 2 and falls back to 0 for y alone, which gives (1, 0).
    for (const auto& [returnsDefault, message] : std::initializer_list<Case>{
             {[&] { return GetIntParam(row, 1) == 0; }, "failed to parse int param: 'abc'"},
             {[&] { return GetFloatParam(row, 1) == 0; }, "failed to parse float param: 'abc'"},
             {[&] { return GetIntParam(row, 3) == 0; }, "int param index out of bounds"},
             {[&] { return GetFloatParam(row, 3, true) == 0; }, "float param index out of bounds"},
             {[&] { return !GetStringParam(row, -1); }, "string param index out of bounds"},
             {[&] { return !GetFileNameWithoutExtension(row, 3); }, "string param index out of bounds"},
             {[&] { return GetVector2(row, 2, 3) == Engine::Vec2(1, 0); }, "float param index out of bounds"},
         }) {
        EXPECT_TRUE(returnsDefault()) << message;
        EXPECT_EQ(log.Take(), "ZothgridFileParser: " + std::string(message) + '\n');
    }
    EXPECT_THROW(row[3], std::out_of_range);
}

TEST_F(RowParamsTest, ReadsColours) {
    const RowParams row = Row("300 -1 51 0.5");
    // Values are read as integers and keep their low byte: 300 - 256 = 44, -1 becomes 255, and 0.5
    // is cut to 0.
    EXPECT_EQ(GetColor32(row, 0, 1, 2, 3), (Engine::Color32{44, 255, 51, 0}));
    // The last argument is the alpha value itself here, not an index.
    EXPECT_EQ(GetColor32NoAlphaIndex(row, 2, 1, 0, 7), (Engine::Color32{51, 255, 44, 7}));
    // Floats are neither clamped nor scaled, and alpha is 1 when no index is given for it.
    EXPECT_EQ(GetColor(row, 3, 1, 0), (Engine::Color{0.5f, -1, 300, 1}));
    EXPECT_EQ(GetColorFromFloatNumbersRepresentingByteValues(row, 2, 1, 0, 3),
              (Engine::Color{0.2f, -1 / 255.0f, 300 / 255.0f, 0.5f / 255}));
}

TEST_F(RowParamsTest, ReadsTexts) {
    // Only the last extension goes, and a dot in a folder name does not count as the start of one.
    EXPECT_THAT(GetFileNameWithoutExtension(Row("fx/v1.2/blast.big.png"), 0), Optional(std::string("blast.big")));
    EXPECT_THAT(GetFileNameWithoutExtension(Row("v1.2/blast"), 0), Optional(std::string("blast")));

    std::vector<std::string> list = {"old"};
    // Token 0 is skipped as the keyword, and the rest is appended without clearing the list.
    GetArrayOfStrings(Row("key a b"), list);
    GetArrayOfStrings(Row("key"), list);
    EXPECT_THAT(list, ElementsAre("old", "a", "b"));

    const RowParams row = Row("key Big Red | z |");
    EXPECT_EQ(GetCompoundString(row, 3), "| z |");
    EXPECT_EQ(GetCompoundString(row, 6), std::nullopt);
    int index = 1;
    // Joins tokens 1 and 2, stops at the "|" at 3 and moves index past it to 4. Without a
    // separator further on, the rest is taken and index ends at the token count, 6.
    EXPECT_EQ(GetCompoundString(row, index, "|"), "Big Red");
    EXPECT_EQ(index, 4);
    EXPECT_EQ(GetCompoundString(row, index, ";"), "z |");
    EXPECT_EQ(index, 6);
    // Index 5 is the "|" itself, so there is no text before it, yet index still moves past it.
    EXPECT_EQ(GetCompoundString(row, --index, "|"), std::nullopt);
    EXPECT_EQ(index, 6);
}

TEST_F(RowParamsTest, ReadsTags) {
    const RowParams row = Row("t 4 x 4 -7 1.5 ; 9");
    int index = 1;
    // Tokens that are not whole numbers are logged and skipped. The ";" at 6 ends the list, and
    // index moves on to 7 for the next call.
    EXPECT_THAT(GetTagsList(row, index), ElementsAre(4, 4, -7));
    EXPECT_EQ(index, 7);
    EXPECT_EQ(log.Take(), "Failed to parse string x to int\nFailed to parse string 1.5 to int\n");
    EXPECT_THAT(GetTagsHashSet(row, index), ElementsAre(9));
    EXPECT_EQ(index, 8);

    index = 1;
    EXPECT_THAT(GetTagsHashSet(row, index), ElementsAre(4, -7));
    EXPECT_THAT(log.Take(), HasSubstr("4 already exists in Tags HashSet\n"));
}

struct Unit {
    float health = 0, evasion = 0;
    std::int32_t wards = 0;
    bool isBoss = false;
    Engine::Vec2 position{0};
    std::string title;
    std::optional<std::string> shadow;

    // Reads to the end of the row, so the last number wins: "50 100" leaves 100.
    void ReadHealth(RowReader& row) {
        while (row.HasMore()) health = row.Float();
    }
};

TEST_F(RowParamsTest, KeywordsSetFields) {
    // The targets of a keyword are read in order, each taking the tokens it needs. A bool takes
    // none and becomes true, so "boss King" leaves King for the title.
    const RowKeywords<Unit> keywords = {
        {"wards", &Unit::wards},
        {"boss", &Unit::isBoss, &Unit::title},
        {"shadow", FileName(&Unit::shadow), &Unit::position},
        {"health", &Unit::ReadHealth},
        {"evasion", [](Unit& unit, RowReader& row) { unit.evasion = row.Float() / 100; }},
    };
    Unit unit;
    const auto tokensLeft = [&](const char* text) {
        RowReader row(Row(text), 0);
        keywords.Read(unit, row);
        return row.Left();
    };
    EXPECT_EQ(tokensLeft("wards 3"), 0);
    EXPECT_EQ(tokensLeft("boss King"), 0);
    EXPECT_EQ(tokensLeft("shadow fx/round.png 1 -2.5 more"), 1);
    EXPECT_EQ(tokensLeft("health 50 100"), 0);
    EXPECT_EQ(tokensLeft("evasion 25 boss"), 1);
    // An unknown keyword consumes nothing, not even itself.
    EXPECT_EQ(tokensLeft("speed 3"), 2);
    // FieldsAre goes by the order of declaration, so adding or moving a field of Unit means
    // changing this line.
    EXPECT_THAT(unit, testing::FieldsAre(100, 0.25f, 3, true, Engine::Vec2(1, -2.5f), "King", Optional(Eq("round"))));
}

}  // namespace
}  // namespace Qarn
