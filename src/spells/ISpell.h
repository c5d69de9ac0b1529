#pragma once

namespace Qarn {

// Casts the spells of one kind. The file of a spell names it in its row "handler".
class ISpell {
public:
    virtual ~ISpell() = default;
};

}  // namespace Qarn
