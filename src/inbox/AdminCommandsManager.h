#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "framework/Singleton.h"
#include "inbox/AdminCommand.h"

namespace Qarn {

// Puts the gifts that the server sends into the player's inbox. The save has the number of the last one, so each is
// given once, however often the server repeats it.
class AdminCommandsManager final : public Brimwick::Singleton<AdminCommandsManager> {
public:
    // Keeps those that are new, until they are applied.
    void AddAdminCommands(const std::vector<AdminCommand>& commands);
    Engine::Event<> CommandsAdded;
    // The lobby's prompts call it.
    void ProcessAdminCommands();
    // Called when a player has logged in. An update of the game may know gifts that the last version didn't.
    void Initialize();

private:
    std::vector<AdminCommand> waiting_;  // in the order of their numbers
};

}  // namespace Qarn
