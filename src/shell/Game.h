#pragma once

#include <cstdint>

#include "engine/base/DateTime.h"

namespace Qarn {

class AssaultManager;
class AudioManager;
class ClanManager;
class FuseEvolveCardLibrary;
class FuseEvolveCardSaveData;
class MissionsManager;
class PlayerSaveData;
namespace GameConfigs {
class LibraryManager;
}

// Short ways to what many parts of the game need. GameManager has the rest, and tells what is there yet.

// It is complete when GameManager::ConfigurationLoaded() is resolved.
const GameConfigs::LibraryManager& Configuration();
const FuseEvolveCardLibrary& CardLibrary();

// All that the player has, the cards among it, and the player's level. What can run before the first login, or in the
// gallery, first asks whether GameManager::PlayerSave() is null.
PlayerSaveData& PlayerSave();
FuseEvolveCardSaveData& SavedCards();
std::int32_t AvatarLevel();

// The server's time, which players can't change, and its day in UTC.
Engine::DateTime Now();
Engine::DateTime Today();

AudioManager& Audio();
AssaultManager& Assaults();
ClanManager& Clans();
MissionsManager& Missions();

}  // namespace Qarn
