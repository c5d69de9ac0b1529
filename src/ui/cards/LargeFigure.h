#pragma once

#include <string_view>

namespace Engine {
class FigureGraphic;
}

namespace Qarn {

struct UnitType;

// These show one of the large figures for menus, such as "slime_king", or a hero with all that he wears. They return
// false if there is none.
bool ShowLargeFigure(Engine::FigureGraphic& figure, std::string_view name);
bool ShowLargeFigure(Engine::FigureGraphic& figure, const UnitType& hero);

}  // namespace Qarn
