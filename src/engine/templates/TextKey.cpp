/*
 * Reads a text key from a field's text and, if the field's scope has a content check, throws when
 * that check lacks the name.
 */
#include "engine/templates/TextKey.h"

#include <stdexcept>

#include "engine/templates/ContentCheck.h"
#include "engine/templates/FieldData.h"
#include "engine/templates/FileScope.h"

namespace Engine {

void ReadField(TextKey& key, const FieldData& data) {
    key.name = data.Text();
    const ContentCheck* check = data.scope->Check();
    if (check && !check->hasText(key.name)) throw std::invalid_argument("there is no text '" + key.name + "'");
}

}  // namespace Engine
