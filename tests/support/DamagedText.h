#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/base/Random.h"

namespace Qarn {

// Returns the text with a few random edits: pieces are removed or repeated, and nonsense is inserted.
inline std::string DamagedText(std::string text, std::initializer_list<std::string_view> nonsense,
                               Engine::Random& random) {
    for (int edits = random.Next(4); edits >= 0; --edits) {
        const int at = random.Next(static_cast<int>(text.size()) + 1), length = random.Next(20);
        switch (random.Next(4)) {
            case 0:
                text.erase(at, length);
                break;
            case 1:
                text.insert(at, text.substr(at, length));
                break;
            case 2:
                text.insert(at, nonsense.begin()[random.Next(static_cast<int>(nonsense.size()))]);
                break;
            case 3:
                text.insert(at, 1, static_cast<char>(random.Next(256)));
        }
    }
    return text;
}

}  // namespace Qarn
