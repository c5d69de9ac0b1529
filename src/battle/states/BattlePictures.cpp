/*
 * Starts the loading of sheets, ground textures and animated figures, and gathers the promises in
 * one list so that a single wait covers them all. The loader for a whole battle reads the level,
 * derives from it what will be seen, and adds the avatar and the cards. Its part for cards also
 * works alone, for a deck that is known only later.
 */
#include "battle/states/BattlePictures.h"

#include <set>
#include <string>
#include <vector>

#include "animation/Animatable.h"
#include "battle/scripting/HasFigures.h"
#include "cards/Card.h"
#include "combat/towers/TowerType.h"
#include "combat/units/UnitType.h"
#include "config/LibBackgroundTextureData.h"
#include "config/LibraryManager.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Assets.h"
#include "levels/LevelDataLoader.h"
#include "levels/locations/BattleLocation.h"
#include "shell/Game.h"

namespace Qarn {

using Engine::Promise, Engine::Sprite, Engine::Texture;

// A unit card adds one figure. A tower card adds one for each of its wendle items, so three items
// give three promises with the same scmlPath but different entity names. A card that is neither
// adds nothing.
Promise<> LoadCardPictures(std::span<const Card> cards) {
    std::vector<Promise<>> pictures;
    for (const Card& card : cards) {
        if (const UnitType* unit = card.GetUnitType()) {
            pictures.push_back(Animatable::Load(unit->scmlPath, unit->spriteAnimEntityName));
        } else if (const TowerType* tower = card.GetTowerType()) {
            for (const WendleTowerItem& item : tower->wendleItems) {
                pictures.push_back(Animatable::Load(tower->scmlPath, item.entityName));
            }
        }
    }
    return Engine::WhenAllResolved(pictures);
}

// The data comes by value because the coroutine then keeps its own copy while it is suspended,
// whatever the caller does with the original.
Promise<> LoadBattlePictures(BattleGameStateData data) {
    const auto level = LevelDataLoader::LoadLevel(*data.battleLocation, LevelDataLoadMode::Battle);
    std::vector<Promise<>> pictures = {Sprite::LoadSheet("battle"), Sprite::LoadSheet("cards")};
    for (const std::string& sheet : level->Sheets()) pictures.push_back(Sprite::LoadSheet(sheet));

    // The road and several background indices can lead to the same path; the set has each path
    // loaded once.
    std::set<std::string> ground;
    if (level->Road()) ground.insert(level->Road()->texture);
    if (level->Background()) {
        const auto& textures = Configuration().BackgroundTextureData();
        for (const std::int32_t index : level->Background()->textures) {
            // An index without texture data is passed over.
            if (const auto* texture = textures.GetBackgroundTextureData(index)) ground.insert(texture->Path());
        }
    }
    for (const std::string& path : ground) pictures.push_back(Texture::Load(Engine::Assets::Require<Texture>(path)));

    const auto load = [&](const UnitType& type) {
        pictures.push_back(Animatable::Load(type.scmlPath, type.spriteAnimEntityName));
    };
    for (const auto& [type, count] : level->GetEnemyListing()) load(*type);
    for (const LevelItemUnit& unit : level->Items().unitItems) load(*unit.type);
    for (const auto& action : level->Actions()) {
        // The cast gives null for actions that bring no figures of their own.
        if (const auto* figures = dynamic_cast<const HasFigures*>(action.get())) {
            pictures.push_back(figures->LoadFigures());
        }
    }
    if (data.avatar) load(*data.avatar);
    pictures.push_back(LoadCardPictures(data.cards));
    co_await Engine::WhenAllResolved(pictures);
}

}  // namespace Qarn
