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

// Reads any tokens of a row, or what stands beside it, with every reader.
class AnyReader final : public IZothgridRowParser {
public:
    explicit AnyReader(Engine::Random& random) : random_(random) {}

    void Parse(RowParams row) override {
        const auto any = [&] { return random_.Next(row.Count() + 2) - 1; };
        GetVector2(row, any(), any());
        GetVector2Int(row, any(), any());
        GetColor(row, any(), any(), any());
        GetColor32(row, any(), any(), any(), any());
        GetFloatParam(row, any(), true);
        const std::string name(GetFileNameWithoutExtension(row, any()).value_or(""));
        GetCompoundString(row, any());
        int next = any();
        GetCompoundString(row, next, ";");
        GetTagsList(row, next = any());
        GetTagsHashSet(row, next = any());
        ++rows;
    }

    int rows = 0;

private:
    Engine::Random& random_;
};

TEST(DamagedRows, AreReadWithoutHarm) {
    Engine::Random random(1);
    for (const char* file : {"effect", "level", "tower", "unit"}) {
        const auto text = Engine::ReadFile("tests/data/rows/" + std::string(file) + ".txt");
        ASSERT_TRUE(text) << "tests run in the top folder";
        AnyReader reader(random);
        for (int i = 0; i < 250; ++i) {
            const Engine::CapturedLog log;
            const std::string damaged =
                DamagedText(*text, {"\nuse x ", "\r", "\t", " ; ", "f ", "-", ",", "1e39 ", "-2147483649 "}, random);
            const std::vector<char> bytes(damaged.begin(), damaged.end());  // with nothing behind the last one
            ZothgridFileParser::Parse({bytes.data(), bytes.size()}, reader, file);
        }
        EXPECT_GT(reader.rows, 250) << file;
    }
}

}  // namespace
}  // namespace Qarn
