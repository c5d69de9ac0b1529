/*
 * Damages four row files at random and lets a reader ask for tokens at random indices in each row
 * that the parser delivers. The values read are ignored: the test passes if nothing crashes or
 * throws out of the parser and enough rows arrive. One random generator serves both the damage and
 * the indices, so a change to either shifts all later rounds.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "data/rowformat/ZothgridFileParser.h"
#include "engine/base/Random.h"
#include "engine/files/AtomicFile.h"
#include "support/CapturedLog.h"
#include "support/DamagedText.h"

namespace Qarn {
namespace {

// Calls all functions that read tokens, with random indices inside and outside of the row.
class RandomReader final : public IZothgridRowParser {
public:
    explicit RandomReader(Engine::Random& random) : random_(random) {}

    void Parse(RowParams row) override {
        // Adding 2 and subtracting 1 widens the range on both sides: with 3 tokens and a bound
        // that Next leaves out, the index runs from -1 to 3.
        const auto randomIndex = [&] { return random_.Next(row.Count() + 2) - 1; };
        GetVector2(row, randomIndex(), randomIndex());
        GetVector2Int(row, randomIndex(), randomIndex());
        GetColor(row, randomIndex(), randomIndex(), randomIndex());
        GetColor32(row, randomIndex(), randomIndex(), randomIndex(), randomIndex());
        GetFloatParam(row, randomIndex(), true);
        const std::string name(GetFileNameWithoutExtension(row, randomIndex()).value_or(""));
        GetCompoundString(row, randomIndex());
        int next = randomIndex();
        GetCompoundString(row, next, ";");
        // The assignment yields next itself, so a fresh index can also be passed where a function
        // takes it by reference.
        GetTagsList(row, next = randomIndex());
        GetTagsHashSet(row, next = randomIndex());
        ++rows;
    }

    int rows = 0;

private:
    Engine::Random& random_;
};

TEST(DamagedRows, NeverCrash) {
    Engine::Random random(1);
    for (const char* file : {"effect", "level", "tower", "unit"}) {
        const auto text = Engine::ReadFile("tests/data/rows/" + std::string(file) + ".txt");
        ASSERT_TRUE(text) << "tests run in the top folder";
        RandomReader reader(random);
        for (int i = 0; i < 250; ++i) {
            const Engine::CapturedLog log;
            const std::string damaged =
                DamagedText(*text, {"\nuse x ", "\r", "\t", " ; ", "f ", "-", ",", "1e39 ", "-2147483649 "}, random);
            // A copy of exact size, so that the address sanitizer finds reads past the end.
            const std::vector<char> bytes(damaged.begin(), damaged.end());
            ZothgridFileParser::Parse({bytes.data(), bytes.size()}, reader, file);
        }
        // More than one row per round on average must get through all the reads, since rows is
        // raised only after the last of them.
        EXPECT_GT(reader.rows, 250) << file;
    }
}

}  // namespace
}  // namespace Qarn
