/*
 * Sets the fields of a component or struct from an element. OnField is called once for each field
 * that Fields names; ReportUnknown has to come after that, when the list of known names is
 * complete.
 */
#include "engine/templates/FieldReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>

#include "engine/base/Names.h"

namespace Engine {

void FieldSetter::OnField(std::string_view name, void* field, const FieldType& type) {
    // Names are noted even if the element doesn't set them, since they also serve as suggestions.
    known_.push_back(name);
    const FieldData* data = element_.Find(name);
    if (!data) return;
    try {
        type.read(field, *data);
    } catch (const std::exception& error) {
        // Reporting instead of throwing lets the remaining fields be read, so their errors show up
        // as well.
        data->Report(fmt::format("{}.{}: {}", element_.name, name, error.what()));
    }
}

void FieldSetter::ReportUnknown() const {
    for (const FieldData& data : element_.fields) {
        if (std::find(known_.begin(), known_.end(), data.name) != known_.end()) continue;
        data.Report(fmt::format("{} has no field '{}'; it has {}", element_.name, data.name,
                                Nearest(data.name, known_, known_.size())));
    }
}

}  // namespace Engine
