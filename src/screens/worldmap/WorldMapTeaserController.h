#pragma once

#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "map/InvasionId.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class BattleLocation;

// Components of buttons on the campaign's map that tell beginners what will open to them. They go as soon as players
// have a home screen.

// Tells of the home screen itself.
class WorldMapTeaserController final : public Engine::Component {
public:
    void Init(const BattleLocation& location);

    void OnCreate() override;
};

// Tells of the invasion that runs.
class InvasionWorldMapTeaserController final : public Engine::Component {
public:
    void Init(const BattleLocation& location);

    void OnCreate() override;

private:
    void OpenTeaser() const;

    std::optional<InvasionId> shownInvasion_;
};

// Shows who invades the land, and the level at which the player can fight it.
class InvasionTeaserPopup final : public CustomClosablePopup {
public:
    void Init(const std::string& figure, const std::string& textKey, std::int32_t requiredAvatarLevel);
};

void OpenInvasionTeaserPopup(const std::string& figure, const std::string& textKey, std::int32_t requiredAvatarLevel);

}  // namespace Qarn
