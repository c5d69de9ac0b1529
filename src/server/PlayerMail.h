#pragma once

#include <string>
#include <vector>

#include "data/json/Json.h"

namespace Qarn {

namespace GameConfigs {
class LibraryManager;
}

// What whoever runs a server sends to its players: news for all, and gifts for one player or for all.
struct PlayerMail {
    struct Command {
        std::string player;  // name of the account; empty for all
        Json command;
    };
    std::vector<Json> news;  // {"Titles": {"English": ...}, "Texts": ...}
    std::vector<Command> commands;

    // Reads a file such as content/server/Mail.json. Throws and says what is wrong if the game wouldn't understand it,
    // or can't give such a gift.
    static PlayerMail Parse(const Json& file, const GameConfigs::LibraryManager& configuration);
};

}  // namespace Qarn
