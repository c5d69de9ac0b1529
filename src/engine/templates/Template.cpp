/*
 * Connects the light Template values that components hold with the shared data of a template file.
 * Require only checks that the file exists; Read builds the prototype when it is first needed, and
 * Instantiate copies it. This is why errors in a file appear at its first use.
 */
#include "engine/templates/Template.h"

#include <memory>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/App.h"
#include "engine/files/Assets.h"
#include "engine/templates/ObjectPrototype.h"
#include "engine/templates/TemplateBuilder.h"

namespace Engine {

struct Template::Data : WeakTarget {
    static constexpr AssetFiles Files = Template::Files;
    static std::shared_ptr<Data> ReadAsset(const std::string& path);

    explicit Data(std::string path) : path(std::move(path)) {}

    const std::string path;
    std::optional<ObjectPrototype> prototype;  // created on first use
};

std::shared_ptr<Template::Data> Template::Data::ReadAsset(const std::string& path) {
    if (!Assets::FindFile(Files.PathOf(path))) return nullptr;
    const auto data = std::make_shared<Data>(path);
    App::Own(data);  // because a Template only refers to it: two templates may name each other
    return data;
}

Template Template::Require(std::string_view path) {
    Template required;
    required.data_ = Assets::Require<Data>(path).get();
    return required;
}

const std::string& Template::Path() const {
    // Path returns a reference, so the empty string has to outlive the call.
    static const std::string none;
    return data_ ? data_->path : none;
}

const SceneObject& Template::Prototype() const { return Read().Root(); }

const ObjectPrototype& Template::Read() const {
    if (!data_) throw std::logic_error("used a template that was never set");
    // The template is built before emplace stores anything. If building throws, prototype stays
    // empty and the next use tries again.
    if (!data_->prototype) data_->prototype.emplace(TemplateBuilder().BuildTemplate(data_->path));
    return *data_->prototype;
}

SceneObject& Instantiate(const Template& original, SceneObject* parent) { return original.Read().Copy(parent); }

void ReadField(Template& field, const FieldData& data) { field = Template::Require(data.Text()); }

}  // namespace Engine
