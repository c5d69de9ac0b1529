/*
 * Lights as many of its object's children as the amount says, in their order.
 */
#include "ui/kit/StarsGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "framework/Logging.h"

namespace Qarn::UI {

ENGINE_COMPONENT(StarsGroup);

void StarsGroup::SetStar(int amount) {
    const auto& stars = Object().Children();
    const int count = static_cast<int>(stars.size());
    Brimwick::Logging::AssertFormat(
        amount <= count, "Star Amount {0} is greater than stars inside StarsGroup with length {1}", amount, count);
    // Goes through all children, so that a smaller amount also puts out stars lit before.
    for (int i = 0; i < count; ++i) stars[i]->Find("Lit")->SetActive(i < amount);
}

}  // namespace Qarn::UI
