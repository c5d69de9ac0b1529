#include "ui/cards/LargeFigure.h"

#include <fmt/format.h>

#include "animation/SpriterCharmapSupportInSpine.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/files/Assets.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {

bool ShowLargeFigure(Engine::FigureGraphic& figure, std::string_view name) {
    const auto data =
        Engine::Assets::Find<Engine::SkeletonData>(fmt::format("stage/{0}.scml/{0}_{0}_SkeletonData", name));
    if (!data) return false;
    if (figure.Data() != data) figure.SetData(data);  // it would stop the animation
    return true;
}

bool ShowLargeFigure(Engine::FigureGraphic& figure, const UnitType& hero) {
    if (!ShowLargeFigure(figure, hero.spriteAnimEntityName)) return false;
    for (const std::string& skin : hero.basicMapping) SpriterCharmapSupportInSpine::ApplySkinByName(figure, skin);
    return true;
}

// Component of a large figure that is the player's avatar, and wears what the player has chosen.
class AvatarFigure final : public Engine::Component {
    void OnEnable() override {
        PlayerSaveData* save = GameManager::PlayerSave();
        if (!save) return;  // where all templates are shown
        ShowLargeFigure(Object().Require<Engine::FigureGraphic>(), save->GetAvatarSaveData().GetAvatarUnitType());
    }
};

ENGINE_COMPONENT(AvatarFigure);

}  // namespace Qarn
