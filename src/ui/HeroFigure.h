#pragma once

namespace Engine {
class FigureGraphic;
}

namespace Qarn {

struct UnitType;

// Lets a large figure show a hero, dressed as in battle. Returns false if there is no large figure of the hero.
bool ShowHeroFigure(Engine::FigureGraphic& figure, const UnitType& hero);

}  // namespace Qarn
