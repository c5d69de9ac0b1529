#pragma once

#include "cards/FuseEvolveCardIdent.h"
#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Exchanges all shards of a card when their assault is over.
class ShardConversionPopup final : public CustomClosablePopup {
public:
    void Init(const FuseEvolveCardIdent& card);

    void Fields(Engine::FieldReader& f) override;

private:
    void Draw();
    void Convert();

    FuseEvolveCardIdent card_;
    Brimwick::Events::Slot evtSlot_;
};

ShardConversionPopup& OpenShardConversionPopup(const FuseEvolveCardIdent& card);

}  // namespace Qarn
