/*
 * Declares the notifications that tell other code how a battle goes: its course, the camera, tower
 * upgrades and cards. An event is a small object whose name is a template argument of NamedEvent.
 * Where listeners get details, these are passed to the constructor and read back through a getter,
 * with no setter to change them. The card events share one base, so a single getter serves them.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "cards/FuseEvolveCardIdent.h"
#include "engine/base/Enum.h"
#include "framework/events/Event.h"

namespace Qarn {

using Brimwick::Events::NamedEvent;

ENGINE_ENUM(CameraPanDirection, std::int32_t, LEFT, RIGHT)

class BattleLoadEvent : public NamedEvent<"BattleLoad"> {
public:
    // Being explicit, it keeps a plain number from turning into an event by accident.
    explicit BattleLoadEvent(std::int32_t levelId) : levelId_(levelId) {}
    std::int32_t LevelId() const { return levelId_; }

private:
    std::int32_t levelId_;
};

struct BattleStartEvent : NamedEvent<"BattleStart"> {};
struct BattleEndEvent : NamedEvent<"BattleEnd"> {};
struct BattleRestartEvent : NamedEvent<"BattleRestart"> {};
struct BattleExitEvent : NamedEvent<"BattleExit"> {};
struct WavePreparedEvent : NamedEvent<"WavePrepared"> {};
struct WaveStartedEvent : NamedEvent<"WaveStarted"> {};
struct HeroMovedEvent : NamedEvent<"HeroMoved"> {};
// Carries no zoom factor, unlike the pan event below, which tells its direction.
struct BattleCameraZoomedEvent : NamedEvent<"BattleCameraZoomed"> {};
// The battle runs at another speed, or stands still.
struct TimescaleChangedEvent : NamedEvent<"TimescaleChanged"> {};

class BattleCameraPannedEvent : public NamedEvent<"BattleCameraPanned"> {
public:
    explicit BattleCameraPannedEvent(CameraPanDirection panDirection) : panDirection_(panDirection) {}
    CameraPanDirection PanDirection() const { return panDirection_; }

private:
    CameraPanDirection panDirection_;
};

struct TowerUpgradeOpenedEvent : NamedEvent<"TowerUpgradeOpened"> {};
struct TowerUpgradeSelectedEvent : NamedEvent<"TowerUpgradeSelected"> {};
struct TowerUpgradeConfirmedEvent : NamedEvent<"TowerUpgradeConfirmed"> {};
struct TowerUpgradeClosedEvent : NamedEvent<"TowerUpgradeClosed"> {};

struct BattleDeckShownEvent : NamedEvent<"BattleDeckShown"> {};

// Takes the name as an argument, because it serves events with different names, and stores the
// ident by value.
class BattleCardEvent : public Brimwick::Events::Event {
public:
    BattleCardEvent(std::string_view id, FuseEvolveCardIdent ident) : Event(id), ident_(ident) {}
    FuseEvolveCardIdent Ident() const { return ident_; }

private:
    FuseEvolveCardIdent ident_;
};

// The second template argument gives this event Ident(). The using line takes over NamedEvent's
// constructors, as the struct declares none itself.
struct BattleCardUsedEvent : NamedEvent<"BattleCardUsed", BattleCardEvent> {
    using NamedEvent::NamedEvent;
};
struct BattleCardActivatedEvent : NamedEvent<"BattleCardActivated", BattleCardEvent> {
    using NamedEvent::NamedEvent;
};
struct BattleCardDeactivatedEvent : NamedEvent<"BattleCardDeactivated", BattleCardEvent> {
    using NamedEvent::NamedEvent;
};
struct BattleDeckCardInsertedEvent : NamedEvent<"BattleDeckCardInserted", BattleCardEvent> {
    using NamedEvent::NamedEvent;
};
struct BattleDeckCardRemovedEvent : NamedEvent<"BattleDeckCardRemoved", BattleCardEvent> {
    using NamedEvent::NamedEvent;
};

}  // namespace Qarn
