#pragma once

#include "engine/scene/Component.h"

namespace Qarn {

// Shows the name that clans know the player by, and the rank.
class ClanPlayerName final : public Engine::Component {
public:
    void OnCreate() override;

private:
    void Fix() const;
};

}  // namespace Qarn
