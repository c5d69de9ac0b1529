#include "cards/FuseEvolvePaths.h"

#include <stdexcept>

#include "data/ResourcesPaths.h"

namespace Qarn {

namespace {

std::string_view FolderOf(CardGroup group) {
    switch (group) {
        case CardGroup::TOWER:
            return Constants::ResourcesPaths::CARDS_TOWER;
        case CardGroup::SPELL:
            return Constants::ResourcesPaths::CARDS_SPELL;
        case CardGroup::UNIT:
            return Constants::ResourcesPaths::CARDS_UNIT;
        case CardGroup::EQUIPMENT:
            return Constants::ResourcesPaths::CARDS_EQUIPMENT;
    }
    throw std::invalid_argument("no folder has cards of group " + Engine::Enum::Describe(group));
}

}  // namespace

std::string FuseEvolvePaths::GetTextAssetPath(CardGroup group, std::string_view fileName) {
    return std::string(FolderOf(group)).append("/").append(fileName);
}

}  // namespace Qarn
