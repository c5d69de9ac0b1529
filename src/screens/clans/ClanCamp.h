#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"

namespace Engine {
class FigureGraphic;
}

namespace Qarn {

class ClanPlayer;
struct UnitType;

// Returns a member with all that they wear. The player's own equipment comes from the save.
UnitType HeroOf(const ClanPlayer& player);

// Component of screens/Clans/Camp and screens/ClanQuests/Camp: the place of a clan, with the members who were there
// last. They stand where the children of `Places` are, and look to the other side if the scale is negative.
class ClanCamp final : public Engine::Component {
public:
    void OnCreate() override;
    void OnEnable() override { Draw(); }
    void Fields(Engine::FieldReader& f) override;

private:
    void Draw();

    Engine::Template memberPrefab_;
    std::vector<std::string> shown_;  // who stands there, and what they wear
};

}  // namespace Qarn
