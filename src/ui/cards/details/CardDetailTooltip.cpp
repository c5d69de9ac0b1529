/*
 * Opens a tooltip from a template and fills it in the callback handed to the tooltip manager.
 * CheckBoosted has to follow Draw, since it reads back the card that Draw put into the title view.
 */
#include "ui/cards/details/CardDetailTooltip.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "ui/cards/details/CardContentView.h"
#include "ui/cards/details/CardTitleView.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::SceneObject;
using UI::TooltipManager;

SceneObject& OpenCardDetailTooltip(const Card& card, const Engine::RectTransform& control) {
    return TooltipManager::Instance()->Open(Engine::Template::Require("ui/CardTooltip"), control,
                                            TooltipManager::Until::Release, [&](SceneObject& tooltip) {
                                                tooltip.Require<CardTitleView>().Draw(card);
                                                tooltip.Require<CardTitleView>().CheckBoosted();
                                                // The duplicate bonus is asked for even if
                                                // CheckBoosted has marked the card as a preview.
                                                tooltip.Require<CardContentView>().Draw(card, true);
                                            });
}

}  // namespace Qarn
