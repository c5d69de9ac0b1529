#include "levels/hints/HintManager.h"

#include <algorithm>

#include "data/ResourcesPaths.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

using namespace ZothgridFileParser;

constexpr std::string_view HINT_KEY = "hint";
constexpr int HINT_ID_INDEX = 1;
constexpr int START_INDEX = 2;

// Reads what stands behind a keyword, and gives how many tokens to go on.
int ReadKeyword(RowParams row, int index, Hint& hint) {
    const std::string_view keyword = row[index];
    const auto text = [&](int offset) {
        const auto token = GetStringParam(row, index + offset);
        return token ? std::optional<std::string>(*token) : std::nullopt;
    };
    if (keyword == "attribute") {
        hint.attributeSpriteName = GetFileNameWithoutExtension(row, index + 1);
    } else if (keyword == "text") {
        // All that follows, and yet the words after the first may be keywords, too.
        hint.textKey = GetCompoundString(row, index + 1);
    } else if (keyword == "obsolete") {
        hint.obsolete = GetIntParam(row, index + 1);
    } else if (keyword == "unit") {
        hint.unitName = text(1);
    } else if (keyword == "tower") {
        hint.towerName = text(1);
    } else if (keyword == "card") {
        hint.card = GetIntParam(row, index + 1);
    } else if (keyword == "spriter") {
        hint.scmlFile = text(1);
        hint.scmlEntity = text(2);
        hint.scmlAnimation = text(3);
        return 4;
    } else {
        Logging::LogWarningFormat("Hint {0}: unknown keyword '{1}'", hint.hintId, keyword);
        return 1;
    }
    return 2;
}

}  // namespace

HintManager::HintManager() { ZothgridFileLoader::ParseFromResources(Constants::ResourcesPaths::HINT_FILE_PATH, *this); }

void HintManager::Parse(RowParams row) {
    if (row[0] != HINT_KEY || !row.Has(HINT_ID_INDEX)) return;
    Hint& hint = hints_.emplace_back();
    hint.hintId = row[HINT_ID_INDEX];
    for (int index = START_INDEX; row.Has(index);) index += ReadKeyword(row, index, hint);
}

const Hint* HintManager::GetHintById(std::string_view id) const {
    const auto hint = std::ranges::find(hints_, id, &Hint::hintId);
    return hint == hints_.end() ? nullptr : &*hint;
}

std::vector<const Hint*> HintManager::GetKnownHints(const Engine::OrderedSet<std::string>* knownIds) const {
    std::vector<const Hint*> known;
    for (const Hint& hint : hints_) {
        if (!knownIds || knownIds->Contains(hint.hintId)) known.push_back(&hint);
    }
    return known;
}

}  // namespace Qarn
