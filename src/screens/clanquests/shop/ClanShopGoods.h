#pragma once

#include <vector>

#include "clans/ClanQuestsHeader.h"
#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "framework/events/Slot.h"

namespace Qarn {

class ClanQuestsExchangeItemView;

// Component of a row with all that the clan's shop sells: first what belongs to the league, then what there is all
// season long, then credits for real money. Prices follow what the player buys.
class ClanShopGoods final : public Engine::Component {
public:
    // Shows the goods of a board. Keeps those that are there already.
    void Draw(const ClanQuestsAddress& address);
    void Reset();

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    ClanQuestsExchangeItemView& Add(const Engine::Template& prefab);
    void Redraw();

    Engine::Template leaguePrefab_, seasonPrefab_, creditsPrefab_;
    ClanQuestsAddress address_;
    std::vector<ClanQuestsExchangeItemView*> views_;
    Brimwick::Events::Slot evtSlot_;
};

}  // namespace Qarn
