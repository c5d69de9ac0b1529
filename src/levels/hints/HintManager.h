#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"
#include "levels/hints/Hint.h"

namespace Qarn {

// The game's hints, loaded from the file "hints/hints":
//
//   hint ogre_tip attribute ogre.png text HINT_OGRE obsolete 40
class HintManager final : public IZothgridRowParser {
public:
    HintManager();

    void Parse(RowParams row) override;

    // Returns null if there is no such hint.
    const Hint* GetHintById(std::string_view id) const;
    // Returns the hint about an enemy such as "mino/grunt", or about its family. Null if there is none.
    const Hint* FindHintAboutUnit(std::string_view unit) const;
    // Returns the hints with these ids in the order of the file, or all hints for null.
    std::vector<const Hint*> GetKnownHints(const Engine::OrderedSet<std::string>* knownIds) const;

private:
    std::deque<Hint> hints_;  // a deque, because other classes keep pointers to the hints
};

}  // namespace Qarn
