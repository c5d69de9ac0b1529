/*
 * Places, turns and sorts the object of a node through its local transform and its renderer. Depth
 * is reserved for the order of creation: OnCreate assigns it from a shared counter, and moving a
 * node keeps it.
 */
#include "levels/scene/Node.h"

#include "engine/draw/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

using namespace Engine;

void Node::OnCreate() {
    // The third node gets a depth of -0.00003, and the ten-thousandth about -0.1.
    constexpr float ZOfEachNode = -0.00001f;
    const Vec2 position = Position();
    Object().SetLocalPosition(Vec3(position, static_cast<float>(++nodeCount_) * ZOfEachNode));
}

Vec2 Node::Position() const { return Vec2(Object().LocalPosition()); }
void Node::SetPosition(const Vec2& position) { Object().SetLocalPosition(Vec3(position, Object().LocalPosition().z)); }
void Node::SetRotation(float degrees) { Object().SetLocalRotation(RotationFromDegrees(-degrees)); }

int Node::SortingOrder() const { return Object().Require<Renderer>().SortingOrder(); }
void Node::SetSortingOrder(int order) { Object().Require<Renderer>().SetSortingOrder(order); }

void Node::Mirror(SceneObject& object, bool x, bool y) { object.SetLocalScale({x ? -1 : 1, y ? -1 : 1, 1}); }

}  // namespace Qarn
