/*
 * Loads the hints once, at construction, and then answers lookups by id, by unit or by a set of
 * known ids. The loader hands rows to Parse, which adds a hint per accepted row and fills it
 * through a keyword table. Lookups scan from the front, so the first match in the file wins, and
 * they return pointers into the list.
 */
#include "levels/hints/HintManager.h"

#include <algorithm>

#include "data/ResourcesPaths.h"
#include "data/rowformat/RowKeywords.h"
#include "data/rowformat/ZothgridFileLoader.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

constexpr std::string_view HINT_KEY = "hint";
constexpr int HINT_ID_INDEX = 1;
constexpr int START_INDEX = 2;

}  // namespace

HintManager::HintManager() { ZothgridFileLoader::ParseFromResources(Constants::ResourcesPaths::HINT_FILE_PATH, *this); }

void HintManager::Parse(RowParams row) {
    if (row[0] != HINT_KEY || !row.Has(HINT_ID_INDEX)) return;
    static const RowKeywords<Hint> keywords = {
        {"attribute", FileName(&Hint::attributeSpriteName)},
        {"text",
         [](Hint& hint, RowReader& row) {
             hint.textKey = row.Rest();
             row.Word();  // the words after the first may be keywords, too
         }},
        {"obsolete", &Hint::obsolete},
        {"unit", &Hint::unitName},
        {"tower", &Hint::towerName},
        {"card", &Hint::card},
        {"spriter", &Hint::scmlFile, &Hint::scmlEntity, &Hint::scmlAnimation},
    };
    // The hint is stored before its keywords are read, so one with an unknown keyword stays in the
    // list with its other fields.
    Hint& hint = hints_.emplace_back();
    hint.hintId = row[HINT_ID_INDEX];
    RowReader words(row, START_INDEX);
    while (words.HasMore()) {
        if (!keywords.Read(hint, words)) {
            // Word also takes the unknown word off the row, which moves the loop on.
            Logging::LogWarningFormat("Hint {0}: unknown keyword '{1}'", hint.hintId, words.Word());
        }
    }
}

const Hint* HintManager::GetHintById(std::string_view id) const {
    const auto hint = std::ranges::find(hints_, id, &Hint::hintId);
    return hint == hints_.end() ? nullptr : &*hint;
}

const Hint* HintManager::FindHintAboutUnit(std::string_view unit) const {
    // "mino/grunt" is tried first, then "mino". Without a slash, find returns npos and substr
    // keeps the whole name, so the same name is just tried twice.
    for (const std::string_view name : {unit, unit.substr(0, unit.find('/'))}) {
        const auto hint = std::ranges::find_if(hints_, [&](const Hint& other) { return other.unitName == name; });
        if (hint != hints_.end()) return &*hint;
    }
    return nullptr;
}

std::vector<const Hint*> HintManager::GetKnownHints(const Engine::OrderedSet<std::string>* knownIds) const {
    std::vector<const Hint*> known;
    for (const Hint& hint : hints_) {
        if (!knownIds || knownIds->Contains(hint.hintId)) known.push_back(&hint);
    }
    return known;
}

}  // namespace Qarn
