/*
 * Logs an error when an object that no pool created is reset, or a pooled one is destroyed;
 * neither is prevented.
 */
#include "shell/pooling/PoolableObject.h"

#include "engine/base/TypeName.h"
#include "framework/Logging.h"
#include "shell/pooling/PoolingManager.h"

namespace Qarn {

using Brimwick::Logging;

void PoolableObject::ResetToPool() {
    if (usedTemplate_) return;
    Logging::LogErrorFormat("Non-pooled object called reset method. {0}", Engine::TypeName(typeid(*this)));
}

void PoolableObject::OnDestroy() {
    // Stays silent without a PoolingManager, as there is no pool to return to.
    if (!usedTemplate_ || !PoolingManager::IsInstanceValid()) return;
    Logging::LogErrorFormat("Pooled instance not correctly destroyed. {0}", Engine::TypeName(typeid(*this)));
}

}  // namespace Qarn
