#pragma once

#include <cstdint>
#include <string_view>

#include "cards/FuseEvolveCardIdent.h"
#include "engine/base/Enum.h"
#include "framework/events/Event.h"
#include "shell/ResourceEvents.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

ENGINE_ENUM(CameraPanDirection, std::int32_t, LEFT, RIGHT)

// The level of a battle has been loaded.
class BattleLoadEvent : public NamedEvent<"BattleLoad"> {
public:
    explicit BattleLoadEvent(std::int32_t levelId) : levelId_(levelId) {}
    std::int32_t LevelId() const { return levelId_; }

private:
    std::int32_t levelId_;
};

// The player sees the cards and can build. No wave has been called yet.
class BattleShownEvent : public NamedEvent<"BattleShown"> {
public:
    explicit BattleShownEvent(std::int32_t levelId) : levelId_(levelId) {}
    std::int32_t LevelId() const { return levelId_; }

private:
    std::int32_t levelId_;
};

// The battle has ended, begins again, or the player has left it.
using BattleHiddenEvent = NamedEvent<"BattleHidden">;
using BattleStartEvent = NamedEvent<"BattleStart">;
using BattleEndEvent = NamedEvent<"BattleEnd">;
using BattleRestartEvent = NamedEvent<"BattleRestart">;
using BattleExitEvent = NamedEvent<"BattleExit">;
using WavePreparedEvent = NamedEvent<"WavePrepared">;
using WaveStartedEvent = NamedEvent<"WaveStarted">;
using HeroMovedEvent = NamedEvent<"HeroMoved">;
using BattleCameraZoomedEvent = NamedEvent<"BattleCameraZoomed">;
// The battle goes on at another speed. During a pause, it has the normal one.
using TimescaleChangedEvent = NamedEvent<"TimescaleChanged">;

using ManaUpdatedEvent = NamedEvent<"ManaUpdated", ResourceEvent>;
using LifeUpdatedEvent = NamedEvent<"LifeUpdated", ResourceEvent>;
using WaveUpdatedEvent = NamedEvent<"WaveUpdated", ResourceEvent>;

// The player has moved the camera.
class BattleCameraPannedEvent : public NamedEvent<"BattleCameraPanned"> {
public:
    explicit BattleCameraPannedEvent(CameraPanDirection panDirection) : panDirection_(panDirection) {}
    CameraPanDirection PanDirection() const { return panDirection_; }

private:
    CameraPanDirection panDirection_;
};

using TowerUpgradeOpenedEvent = NamedEvent<"TowerUpgradeOpened">;
using TowerUpgradeSelectedEvent = NamedEvent<"TowerUpgradeSelected">;
using TowerUpgradeConfirmedEvent = NamedEvent<"TowerUpgradeConfirmed">;
using TowerUpgradeClosedEvent = NamedEvent<"TowerUpgradeClosed">;

using BattleDeckShownEvent = NamedEvent<"BattleDeckShown">;
using BattleDeckHiddenEvent = NamedEvent<"BattleDeckHidden">;

// Base class of events about a card of the battle or its deck.
class BattleCardEvent : public Brimwick::Events::Event {
public:
    BattleCardEvent(std::string_view id, FuseEvolveCardIdent ident) : Event(id), ident_(ident) {}
    FuseEvolveCardIdent Ident() const { return ident_; }

private:
    FuseEvolveCardIdent ident_;
};

using BattleCardUsedEvent = NamedEvent<"BattleCardUsed", BattleCardEvent>;
using BattleCardActivatedEvent = NamedEvent<"BattleCardActivated", BattleCardEvent>;
using BattleCardDeactivatedEvent = NamedEvent<"BattleCardDeactivated", BattleCardEvent>;
using BattleDeckCardInsertedEvent = NamedEvent<"BattleDeckCardInserted", BattleCardEvent>;
using BattleDeckCardRemovedEvent = NamedEvent<"BattleDeckCardRemoved", BattleCardEvent>;

}  // namespace Qarn
