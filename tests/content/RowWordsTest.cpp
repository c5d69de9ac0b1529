/*
 * Compares the words that loaders accept with the words that the documents explain, both found by
 * regular expressions in plain text. For each document, the words of its loaders' sources form one
 * set and the words of its Markdown form two: those mentioned anywhere and those that begin a
 * table row. A word missing on either side fails the test. The folders "src" and "content" are
 * relative paths, so the working directory has to contain both.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>
#include <string>
#include <vector>

namespace Qarn {
namespace {

using Words = std::set<std::string>;

std::string Read(const std::filesystem::path& path) {
    std::ifstream file(path);
    EXPECT_TRUE(file) << path;
    return {std::istreambuf_iterator(file), {}};
}

// Returns the source file with this name, whatever folder it is in.
std::filesystem::path SourceOf(const std::string& name) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator("src")) {
        if (entry.path().filename() == name + ".cpp") return entry.path();
    }
    // Without a match the bare name goes on to Read, whose failure message then shows which loader
    // is missing.
    return name;
}

// Keeps only the first group of each match, so a pattern needs one. The multiline flag lets ^
// match at the start of each line, not just of the text.
void Find(Words& words, const std::string& text, const char* pattern) {
    const std::regex regex(pattern, std::regex::multiline);
    for (std::sregex_iterator match(text.begin(), text.end(), regex), end; match != end; ++match) {
        words.insert((*match)[1]);
    }
}

Words Without(const Words& words, const Words& known) {
    Words others;
    std::ranges::set_difference(words, known, std::inserter(others, others.end()));
    return others;
}

// Compares the keyword tables of the loaders with the tables of the documents.
TEST(RowWords, AreExplainedToThoseWhoWriteContent) {
    const struct {
        std::string document;
        std::vector<std::string> loaders;
        Words others;  // words that the loaders know without a table
    } cases[] = {
        {"cards/words.md",
         {"CardDuplicateBonus", "CommonCardTypeData", "EquipmentType", "FuseEvolveUpgradeFile", "TowerItems",
          "TowerSlugData", "TowerSlugUpgrade", "TowerType", "TowerUpgrade", "TowerUpgradeLevel", "VersusAIHints",
          "SpellType"},
         {"end", "substitute"}},
        {"cards/units.md", {"UnitTypeRows", "UnitAction"}, {}},
        {"cards/projectiles.md", {"SlugType"}, {}},
        {"effect/README.md", {"EffectData"}, {}},
        {"hints/README.md", {"HintManager"}, {}},
        {"sheet/README.md", {"SpriteObjectsData"}, {}},
        {"worldmap/README.md", {"WorldMapData"}, {}},
    };
    for (const auto& [document, loaders, others] : cases) {
        Words known = others, mentioned, explained;
        for (const std::string& loader : loaders) {
            const std::string source = Read(SourceOf(loader));
            Find(known, source, R"re(^ {8}\{"(\w+)")re");              // {"range", ReadRange},
            Find(known, source, R"re([A-Z]_[A-Z]+, "(\w+[+-]?)")re");  // Add(BLAST_ADD, "blast+", &S::blast),
        }
        const std::string text = Read("content/" + document);
        Find(mentioned, text, R"(`(\w+[+-]?)[ `])");
        std::string firstCells;
        const std::regex firstCell(R"(\n\|[^|]*)");
        for (std::sregex_iterator row(text.begin(), text.end(), firstCell), end; row != end; ++row) {
            firstCells += row->str();
        }
        // Matching through the closing backtick keeps the pairs in step: from `range 5` comes
        // "range", and the next match starts at a new opening backtick.
        Find(explained, firstCells, R"(`(\w+[+-]?)[^`]*`)");
        EXPECT_THAT(Without(known, mentioned), testing::IsEmpty()) << document << " doesn't explain these";
        EXPECT_THAT(Without(explained, known), testing::IsEmpty()) << "no file can have these words of " << document;
    }
}

}  // namespace
}  // namespace Qarn
