#include "levels/locations/BattleLocation.h"

#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

std::int32_t BattleLocation::AvatarLevel() const {
    return GameManager::PlayerSave()->GetAvatarSaveData().GetAvatarLevel();
}

Engine::OrderedMap<std::string, std::string> BattleLocation::CrashReportValues() const {
    return {{std::string(Engine::Enum::Name(Type())) + "BattleLocationLevelFilePath", LevelFilePath()}};
}

}  // namespace Qarn
