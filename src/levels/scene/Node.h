#pragma once

#include <cstdint>
#include <memory>

#include "engine/base/Rect.h"
#include "engine/scene/Component.h"

namespace Engine {
class Material;
class Renderer;
}  // namespace Engine

namespace Qarn {

// Component that shows one object of a level. Scripts of battles find nodes by their tags, and move or hide them.
class Node : public Engine::Component {
    using Vec2 = Engine::Vec2;

public:
    std::int32_t tag = 0;  // 0 for none

    // In units of the level.
    Vec2 Position() const;
    void SetPosition(const Vec2& position);
    // In degrees, clockwise.
    void SetRotation(float degrees);

    // Nodes are sorted by the first renderer of their object, which is a sorting group if they can have children.
    int SortingOrder() const;
    void SetSortingOrder(int order);

    // In world space. Empty if the node shows nothing.
    virtual Engine::Rect Bounds() const = 0;
    virtual void SetFlip(bool x, bool y) = 0;
    virtual void SetMaterial(const std::shared_ptr<Engine::Material>& material) = 0;

    // Nodes with the same sorting order are drawn in the order of their creation. To be called before a level is built,
    // because there is only room for some ten thousand nodes.
    static void ResetNodeCount() { nodeCount_ = 0; }

    void OnCreate() override;

protected:
    // Mirrors an object with everything below it.
    static void Mirror(Engine::SceneObject& object, bool x, bool y);

private:
    static inline int nodeCount_ = 0;
};

}  // namespace Qarn
