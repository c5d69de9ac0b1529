#pragma once

#include "clans/ClanEmblemInfo.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Changes an emblem. Nothing is reported before the player applies it.
class ClanEmblemConfigPopup final : public CustomClosablePopup {
public:
    Engine::Event<const ClanEmblemInfo&> EmblemUpdated;

    void Init(const ClanEmblemInfo& emblem);

private:
    void Show(const ClanEmblemInfo& emblem);
};

// Shows all variants of one part of an emblem. A tap chooses one, and closes the popup.
class ClanEmblemIconPopup final : public CustomClosablePopup {
public:
    ENGINE_NESTED_ENUM(TypeOfChange, std::int32_t, IconShield, IconSymbol, ColorShield, ColorSymbol1, ColorSymbol2)

    Engine::Event<const ClanEmblemInfo&> ChosenInfo;

    void Init(const ClanEmblemInfo& emblem, TypeOfChange change);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Template choicePrefab_;
};

// Who opens it listens to EmblemUpdated.
ClanEmblemConfigPopup& OpenClanEmblemConfigPopup(const ClanEmblemInfo& emblem);

}  // namespace Qarn
