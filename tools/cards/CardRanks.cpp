#include "cards/CardRanks.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <vector>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Cards {

namespace {

using Words = std::vector<std::string_view>;

// Factors for the stats of a card at the first and at the last level of a rank. A new card has a factor of 1.
struct Rank {
    double first, last;
};

double Number(std::string_view text) {
    const auto number = Engine::ParseNumber<double>(text);
    if (!number) throw std::invalid_argument(fmt::format("'{}' is no number", text));
    return *number;
}

bool Grows(std::string_view word) { return word.ends_with('*'); }

// Returns the word for one rank: "40*" is multiplied by the factor, "1/2/3" has a value for each rank, and "{rank}" is
// replaced by the number of the rank.
std::string Fill(std::string_view word, std::size_t rank, double factor) {
    constexpr std::string_view RankName = "{rank}";
    if (const auto at = word.find(RankName); at != word.npos) {
        return fmt::format("{}{}{}", word.substr(0, at), rank + 1, word.substr(at + RankName.size()));
    }
    if (Grows(word)) {
        const double grown = Number(word.substr(0, word.size() - 1)) * factor;
        return Engine::ToText(grown < 20 ? std::round(grown * 10) / 10 : std::round(grown));
    }
    const auto values = Engine::Split(word, '/');
    const bool isByRank = values.size() > 1 && Engine::ParseNumber<double>(values[0]);
    if (isByRank && rank >= values.size()) throw std::invalid_argument(fmt::format("'{}' lacks a rank", word));
    return std::string(isByRank ? values[rank] : word);
}

// Splits the words into rows, which are separated by "|".
std::vector<Words> RowsOf(const Words& words) {
    std::vector<Words> rows(1);
    for (const std::string_view word : words) {
        if (word == "|") {
            rows.emplace_back();
        } else {
            rows.back().push_back(word);
        }
    }
    return rows;
}

std::string FillRow(const Words& words, std::size_t rank, double factor) {
    std::string row;
    for (const std::string_view word : words) row += (row.empty() ? "" : " ") + Fill(word, rank, factor);
    return row + '\n';
}

class Table {
public:
    void Read(const Words& words) {
        if (words[0] == "rank" && words.size() == 3) {
            ranks_.push_back({Number(words[1]), Number(words[2])});
        } else if (words[0] == "twin" && words.size() == 2) {
            twin_ = Number(words[1]);
        } else if (words[0] == "bonus" && words.size() > 2) {
            bonuses_.emplace(words[1], Engine::Join(Words(words.begin() + 1, words.end()), " "));
        } else if (words[0] == "card" && words.size() > 4) {
            AddCard(words);
        } else if (words[0] == "upgrade" && std::ranges::count(words, "|") == 2) {
            AddUpgrades(words);
        } else {
            throw std::invalid_argument("a row is a rank, a twin, a bonus, a card or an upgrade");
        }
    }

    std::map<std::string, std::string> files;

private:
    // With the rarities "1+3" it adds a card and its twin, whose growing stats are higher.
    void AddCard(const Words& words) {
        double strength = 1;
        for (const std::string_view rarity : Engine::Split(words[2], '+')) {
            AddCard(words, fmt::format("{}_{}", words[1], rarity), strength);
            strength *= twin_;
        }
    }
    void AddCard(const Words& words, const std::string& rarity, double strength) {
        const auto bonus = bonuses_.find(words[3]);
        if (bonus == bonuses_.end()) throw std::invalid_argument(fmt::format("there is no bonus '{}'", words[3]));
        if (!files.emplace(rarity + ".txt", "dup_bonus " + bonus->second + '\n').second) {
            throw std::invalid_argument(fmt::format("'{}' is there twice", rarity));
        }
        const std::vector<Words> rows = RowsOf(Words(words.begin() + 4, words.end()));
        for (std::size_t i = 0; i < ranks_.size(); ++i) {
            std::string& first = files[fmt::format("{}_{}_min.txt", rarity, i + 1)];
            std::string& last = files[fmt::format("{}_{}_max.txt", rarity, i + 1)];
            for (const Words& row : rows) {
                first += FillRow(row, i, strength * ranks_[i].first);
                // The game reads the file of the last level on top of that of the first, so only growing rows are
                // needed.
                if (std::ranges::any_of(row, Grows)) last += FillRow(row, i, strength * ranks_[i].last);
            }
        }
    }

    // Each rank has ten levels more than the one before. The last level of a rank has no price, because the next rank
    // comes after it; nor has the last rank.
    void AddUpgrades(const Words& words) {
        const std::vector<Words> parts = RowsOf(Words(words.begin() + 2, words.end()));
        std::string& rows = files[fmt::format("upgrade/{}.txt", words[1])];
        for (std::size_t i = 0; i < ranks_.size(); ++i) {
            rows += i + 1 < ranks_.size() ? FillRow(parts[1], i, 1) : "rank\n";
            for (std::size_t j = 1; j < 10 * (i + 1); ++j) rows += FillRow(parts[0], i, 1);
            rows += "level\n";
        }
        rows += FillRow(parts[2], 0, 1);
    }

    std::vector<Rank> ranks_;
    double twin_ = 1;
    std::map<std::string, std::string, std::less<>> bonuses_;
};

}  // namespace

std::map<std::string, std::string> BuildRankFiles(std::string_view text) {
    Table table;
    const auto lines = Engine::Split(text, '\n');
    for (std::size_t i = 0; i < lines.size();) {
        const std::size_t line = ++i;
        Words words = Engine::WordsOf(lines[line - 1]);
        if (words.empty() || words[0].starts_with('#')) continue;
        for (; i < lines.size() && lines[i].starts_with(' '); ++i) {
            for (const std::string_view word : Engine::WordsOf(lines[i])) words.push_back(word);
        }
        try {
            table.Read(words);
        } catch (const std::exception& error) {
            throw std::invalid_argument(fmt::format("line {}: {}", line, error.what()));
        }
    }
    return std::move(table.files);
}

}  // namespace Cards
