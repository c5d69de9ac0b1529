#include "engine/templates/Template.h"

#include <optional>
#include <stdexcept>

#include "engine/App.h"
#include "engine/templates/ObjectPrototype.h"
#include "engine/templates/SourceFile.h"
#include "engine/templates/TemplateBuilder.h"

namespace Engine {

struct Template::Data {
    std::string path;
    std::optional<ObjectPrototype> original;  // created on first use
};

Template Template::Load(std::string_view path) {
    if (loaded_.empty()) App::Own(std::shared_ptr<void>(nullptr, [](void*) { UnloadAll(); }));
    auto known = loaded_.find(path);
    if (known == loaded_.end()) {
        SourceFile::Text("template", path);  // throws for a missing file
        known = loaded_.emplace(path, std::make_shared<Data>(Data{std::string(path), {}})).first;
    }
    Template result;
    result.data_ = known->second;
    return result;
}

// Templates may refer to each other, so their reference counts alone wouldn't free them.
void Template::UnloadAll() {
    for (auto& [path, data] : loaded_) data->original.reset();
    loaded_.clear();
}

std::vector<std::string> Template::AllPaths() { return SourceFile::AllPaths("template"); }

const std::string& Template::Path() const {
    static const std::string none;
    return data_ ? data_->path : none;
}

const SceneObject& Template::Prototype() const { return Read().Root(); }

const ObjectPrototype& Template::Read() const {
    if (!data_) throw std::logic_error("used a template that was never set");
    if (!data_->original) data_->original.emplace(TemplateBuilder().BuildTemplate(data_->path));
    return *data_->original;
}

SceneObject& Instantiate(const Template& original, SceneObject* parent) { return original.Read().Copy(parent); }

void ReadField(Template& field, const FieldData& data) { field = Template::Load(data.Text()); }

}  // namespace Engine
