#include "ui/PopupManager.h"

#include "engine/templates/FieldReader.h"

namespace Qarn::UI {

ENGINE_COMPONENT(PopupManager);

void PopupManager::Fields(Engine::FieldReader& f) { f("persistentPopupsHolder", persistentPopupsHolder_); }

}  // namespace Qarn::UI
