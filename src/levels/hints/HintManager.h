#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"
#include "levels/hints/Hint.h"

namespace Qarn {

// All hints, as the file "hints/hints" lists them:
//
//   hint ogre_tip attribute ogre.png text HINT_OGRE obsolete 40
class HintManager final : public IZothgridRowParser {
public:
    HintManager();

    void Parse(RowParams row) override;

    // None if there is no such hint.
    const Hint* GetHintById(std::string_view id) const;
    // Those that a player has met, in the order of the file; all, if nobody tells which those are.
    std::vector<const Hint*> GetKnownHints(const Engine::OrderedSet<std::string>* knownIds) const;

private:
    std::deque<Hint> hints_;  // others keep pointers to them
};

}  // namespace Qarn
