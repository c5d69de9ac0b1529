/*
 * Finds the skeleton of a hero by its entity name, puts on the skins of its basic mapping and
 * loops "idle".
 */
#include "ui/HeroFigure.h"

#include <fmt/format.h>

#include <string>

#include "animation/SpriterCharmapSupportInSpine.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/files/Assets.h"

namespace Qarn {

bool ShowHeroFigure(Engine::FigureGraphic& figure, const UnitType& hero) {
    // An entity "knight" leads to "stage/knight.scml/knight_knight_SkeletonData".
    const auto data = Engine::Assets::Find<Engine::SkeletonData>(
        fmt::format("stage/{0}.scml/{0}_{0}_SkeletonData", hero.spriteAnimEntityName));
    // Returns before the figure is touched, so it keeps what it showed.
    if (!data) return false;
    figure.SetData(data);
    for (const std::string& skin : hero.basicMapping) SpriterCharmapSupportInSpine::ApplySkinByName(figure, skin);
    figure.Play("idle", true);
    return true;
}

}  // namespace Qarn
