#pragma once

#include <list>
#include <memory>

#include "engine/scene/Component.h"
#include "engine/templates/Template.h"
#include "levels/LevelData.h"
#include "ui/cards/UpgradableCardView.h"
#include "ui/rewards/ResourceItemView.h"

namespace Gallery {

// Component that adds every card of the game at every rarity to its object. A tap opens the card's details.
class CardList final : public Engine::Component {
public:
    void OnStart() override { StartRoutine(ShowCards()); }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine ShowCards();

    Engine::TemplateOf<Qarn::UpgradableCardView> cell_;
};

// Component that adds the card of a hero at each rarity to its object, also at those that the game doesn't have yet.
class RarityRow final : public Engine::Component {
public:
    void OnStart() override { StartRoutine(ShowCards()); }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine ShowCards();

    Engine::TemplateOf<Qarn::CardView> card_;
    Qarn::CardView::ViewOption viewOption_ = Qarn::CardView::ViewOption::Reward;
    std::list<Qarn::FuseEvolveCardDescriptor> descriptors_;
};

// Component that adds every kind of reward to its object. A tap explains it.
class RewardList final : public Engine::Component {
public:
    void OnStart() override { StartRoutine(ShowRewards()); }
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Routine ShowRewards();

    Engine::TemplateOf<Qarn::ResourceItemView> item_;
};

// Component with stat sheets below it: `Upgrade` compares a tower with its next rank, the others show the avatar and an
// enemy. `Facts` is what players know about a level before it begins, and `Enemies` who will come.
class SheetPage final : public Engine::Component {
public:
    void OnStart() override { StartRoutine(ShowSheets()); }

private:
    Engine::Routine ShowSheets();

    std::unique_ptr<Qarn::LevelData> level_;
};

// Component that shows what chests could hold: a new card, a duplicate and a material.
class ChestContents final : public Engine::Component {
public:
    void OnStart() override { StartRoutine(ShowContents()); }

private:
    Engine::Routine ShowContents();
};

// Component that puts common cards into the slots and the panner below it.
class CardTable final : public Engine::Component {
public:
    void OnStart() override { StartRoutine(FillSlots()); }

private:
    Engine::Routine FillSlots();
};

}  // namespace Gallery
