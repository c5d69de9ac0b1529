#pragma once

namespace Engine {
class RectTransform;
class SceneObject;
}  // namespace Engine

namespace Qarn {

class Card;

// Shows the details of a card beside it, until the finger is lifted.
Engine::SceneObject& OpenCardDetailTooltip(const Card& card, const Engine::RectTransform& control);

}  // namespace Qarn
