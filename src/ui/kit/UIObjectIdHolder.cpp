#include "ui/kit/UIObjectIdHolder.h"

#include <algorithm>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(UIObjectIdHolder);

namespace {

// The active ones, the oldest first.
std::vector<UIObjectIdHolder*> holders;

}  // namespace

UIObjectIdHolder* UIObjectIdHolder::Find(const std::string& id) {
    const auto found = std::ranges::find(holders, id, &UIObjectIdHolder::Id);
    return found == holders.end() ? nullptr : *found;
}

void UIObjectIdHolder::OnEnable() { holders.push_back(this); }

void UIObjectIdHolder::OnDisable() { std::erase(holders, this); }

void UIObjectIdHolder::Fields(Engine::FieldReader& f) { f("id", id_); }

void UIObjectIdUtils::AddHolderWithId(Engine::SceneObject& object, const std::string& id) {
    auto* holder = object.Get<UIObjectIdHolder>();
    if (!holder) holder = &object.Add<UIObjectIdHolder>();
    holder->id_ = id;
}

}  // namespace Qarn
