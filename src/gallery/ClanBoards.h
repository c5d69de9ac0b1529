#pragma once

#include <memory>

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"

namespace Qarn {
struct ClanQuests;
}

namespace Gallery {

// Shows the board of a clan that has come halfway, and the popups that belong to it.
class ClanBoards final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine LoadPlayer();
    void ShowLeague();
    void Scout();
    void Wait();
    void EndSeason();
    void Exchange();

    std::shared_ptr<const Qarn::ClanQuests> quests_;
};

}  // namespace Gallery
