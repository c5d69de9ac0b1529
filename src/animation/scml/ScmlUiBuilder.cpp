/*
 * Builds the scene object tree of an SCML figure and puts a behaviour component on its root. Both
 * public functions run the same Create template: it finds the entity, has a Builder make the
 * objects under an inactive root, hands the lists of these objects to the behaviour and only then
 * activates the root. The Renderer argument decides what the sprites draw with and whether the
 * objects get a UI layout.
 */
#include "animation/scml/ScmlUiBuilder.h"

#include <fmt/format.h>

#include <algorithm>
#include <concepts>
#include <stdexcept>
#include <utility>

#include "animation/scml/ScmlImporterUtility.h"
#include "engine/ui/layout/RectTransform.h"

namespace SpriteAnimIntegration {

using Engine::SceneObject;
using Engine::ScmlObjectType;

namespace {

// Builds the scene objects of a figure. Those of the UI get a RectTransform.
template <class Behaviour, class Renderer>
class Builder {
public:
    Builder(const Engine::ScmlProject& project, const Engine::ScmlEntity& entity)
        : project_(project), entity_(entity), root_(Create(entity.name, nullptr)) {
        // Keeps the half-built figure inactive. Create switches it on after Init, so the behaviour
        // isn't active before it has its data.
        root_.SetActive(false);
    }

    SceneObject& Build() {
        SceneObject& sprites = Create(ScmlImporterUtility::ObjectNameSprites, &root_);
        SceneObject& metadata = Create(ScmlImporterUtility::ObjectNameMetadata, &root_);
        const int spriteCount = ScmlImporterUtility::GetDrawablesCount(project_, entity_);
        // CreateParts fills both lists in step, so sprites[i] is the child of spritePivots[i].
        CreateParts(sprites, "Sprite", spriteCount, children_.spritePivots, children_.sprites);
        for (const auto& sprite : children_.sprites) sprite->template Add<Renderer>();

        // The projection compares each object's type with box. Without boxes there is no "Boxes"
        // holder, whereas "Points" is created even if it stays empty.
        const auto boxCount = std::ranges::count(entity_.objects, ScmlObjectType::box, &Engine::ScmlObjectInfo::type);
        if (boxCount > 0) {
            CreateParts(Create("Boxes", &metadata), "Box", static_cast<int>(boxCount), children_.boxPivots,
                        children_.boxes);
            for (const auto& box : children_.boxes) box->template Add<CollisionBox>();
        }
        SceneObject& points = Create("Points", &metadata);
        for (int i = 0; i < ScmlImporterUtility::GetPointsCount(entity_); ++i) {
            children_.points.emplace_back(&Create(fmt::format("Point {}", i), &points));
        }
        return root_;
    }

    // The reference is valid only as long as the builder, so Init has to take what it needs during
    // the call.
    const ChildData& Children() const { return children_; }

private:
    // Creates an object at the centre of its parent.
    static SceneObject& Create(std::string name, SceneObject* parent) {
        SceneObject& object = SceneObject::Create(std::move(name), parent);
        // Decided at compile time. The anchors meet in the middle of the parent and the size is
        // zero, so the rect is a point there.
        if constexpr (std::derived_from<Renderer, Engine::Graphic>) {
            Engine::RectTransform& rect = object.EnsureRectTransform();
            rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
            rect.SetSizeDelta({0, 0});
            rect.SetAnchoredPosition({0, 0});
        }
        return object;
    }

    static void CreateParts(SceneObject& holder, const char* name, int count, ChildData::Objects& pivots,
                            ChildData::Objects& objects) {
        for (int i = 0; i < count; ++i) {
            // With the name "Sprite" and a count of 2 this gives "Pivot 0" with the child "Sprite
            // 0", and "Pivot 1" with "Sprite 1".
            SceneObject& pivot = Create(fmt::format("Pivot {}", i), &holder);
            pivots.emplace_back(&pivot);
            objects.emplace_back(&Create(fmt::format("{} {}", name, i), &pivot));
        }
    }

    const Engine::ScmlProject& project_;
    const Engine::ScmlEntity& entity_;
    SceneObject& root_;
    ChildData children_;
};

template <class Behaviour, class Renderer>
Behaviour& Create(std::shared_ptr<const ScmlData> data, std::string_view entityName, float pixelsPerUnit) {
    const Engine::ScmlEntity* entity = data->model->FindEntity(entityName);
    // Thrown before any object is created, so a wrong name leaves nothing in the scene.
    if (!entity) throw std::invalid_argument(fmt::format("there is no figure '{}'", entityName));
    Builder<Behaviour, Renderer> builder(*data->model, *entity);
    SceneObject& root = builder.Build();
    auto& behaviour = root.Add<Behaviour>();
    behaviour.Init(std::move(data), entity->id, builder.Children(), pixelsPerUnit, ScmlImporterUtility::UseNativeTags);
    root.SetActive(true);
    return behaviour;
}

}  // namespace

ScmlUiBehaviour& ScmlUiBuilder::CreateScmlUiObject(std::shared_ptr<const ScmlData> data, std::string_view entityName,
                                                   float pixelsPerUnit) {
    return Create<ScmlUiBehaviour, Engine::Image>(std::move(data), entityName, pixelsPerUnit);
}

ScmlBehaviour& ScmlUiBuilder::CreateScmlObject(std::shared_ptr<const ScmlData> data, std::string_view entityName,
                                               float pixelsPerUnit) {
    return Create<ScmlBehaviour, Engine::SpriteRenderer>(std::move(data), entityName, pixelsPerUnit);
}

}  // namespace SpriteAnimIntegration
