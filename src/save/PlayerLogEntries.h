#pragma once

#include <cstdint>
#include <string>

#include "data/json/Json.h"
#include "engine/base/DateTime.h"

namespace Qarn {

class PlayerSaveData;

// Something that the player did or got, for the server's records.
struct PlayerLogEntry {
    std::string command;       // such as "ChestOpen"
    std::string target1 = {};  // such as the chest's id
    std::string target2 = {};  // such as the cause
    std::int32_t amount = 0;
    std::string extra = {};

    // These two are set when the entry is added to the save. Ids go up by one, over the player's whole life.
    std::int32_t id = 0;
    Engine::DateTime clientCreated = {};

    // Leaves out the fields from target1 to extra that are empty or 0.
    Json Save() const;
    static PlayerLogEntry Load(const Json& json);
};

// The log of what the player does. It isn't part of the save, but is sent together with it.
class PlayerLogEntries {
public:
    // Adds an entry to the current save, or does nothing if there is none:
    //   PlayerLogEntries::Add({.command = "ChestOpen", .target1 = "CHEST_RARE", .amount = 2});
    static void Add(PlayerLogEntry entry);
    // Adds an entry to the document that has its whole JSON, for support.
    static void AddSnapshotOfCurrentState(PlayerSaveData& document);
};

}  // namespace Qarn
