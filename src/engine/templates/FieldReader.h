#pragma once

#include <concepts>
#include <string_view>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/templates/CloneMap.h"
#include "engine/templates/FieldData.h"
#include "engine/templates/FieldTexts.h"
#include "engine/templates/Operation.h"
#include "engine/templates/TextKey.h"

namespace Engine {

// Functions to read and copy a field of some type.
struct FieldType {
    void (*read)(void* field, const FieldData& data);
    void (*copy)(void* field, const void* original);
    void (*relink)(void* field, const CloneMap& clones);  // makes references point to the copies
};

// Connects the fields of a component with the attributes that set them in templates and scenes:
//
//   void LoadingOverlay::Fields(FieldReader& f) {
//       f("overlayRoot", overlayRoot)("animDuration", animDuration);
//       f.Operation("Close", &LoadingOverlay::Close);
//   }
//
// A field that a file doesn't set keeps its value. Fields has to name the same fields in each call, and call that of
// the base class. A struct can be a field, too, if it has a Fields function. README.md lists the types of fields;
// FieldTexts.h says how to add one.
class FieldReader {
public:
    template <class T>
    FieldReader& operator()(std::string_view name, T& field);

    // Lets buttons and clips call a method by its name.
    template <std::derived_from<Component> Owner>
    FieldReader& Operation(std::string_view name, void (Owner::*method)()) {
        OnOperation(name, static_cast<Engine::Operation::Method>(method));
        return *this;
    }

protected:
    ~FieldReader() = default;

private:
    virtual void OnField(std::string_view /*name*/, void* /*field*/, const FieldType&) {}
    virtual void OnOperation(std::string_view /*name*/, Engine::Operation::Method) {}
};

template <class T>
concept HasFields = requires(T& value, FieldReader& f) { value.Fields(f); };
template <class T>
concept ReadFromText = requires(std::string_view text, T& value) { ReadText(text, value); };

// Reading from files.

// Sets the fields that an element gives values for.
class FieldSetter final : public FieldReader {
public:
    explicit FieldSetter(const FieldData& element) : element_(element) {}
    void ReportUnknown() const;  // reports attributes that are no fields

private:
    void OnField(std::string_view name, void* field, const FieldType& type) override;

    const FieldData& element_;
    std::vector<std::string_view> known_;
};

// Sets the fields of a component or struct from an element, and reports unknown ones.
template <HasFields T>
void SetFields(T& value, const FieldData& element) {
    FieldSetter setter(element);
    value.Fields(setter);
    setter.ReportUnknown();
}

// A type that can't be read from a text alone, such as a reference or list, has a ReadField function.
inline void ReadField(Ref<SceneObject>& object, const FieldData& data) { object = &data.Object(); }

template <class T>
void ReadField(Ref<T>& component, const FieldData& data) {
    component = &data.Object().Require<T>();
}

template <class T>
void ReadField(std::vector<T>& list, const FieldData& data) {
    list.clear();
    for (const FieldData& item : data.Items()) list.push_back(item.As<T>());
}

template <class Key, class Value>
void ReadField(OrderedMap<Key, Value>& map, const FieldData& data) {
    map.Clear();
    for (const auto& entry : data.Entries()) map.Add(entry.first.As<Key>(), entry.second.As<Value>());
}

// Copying. References to objects and components of a template have to point to their copies.

// Makes the references in a component or struct point to the copies.
class FieldRelinker final : public FieldReader {
public:
    explicit FieldRelinker(const CloneMap& clones) : clones_(clones) {}

private:
    void OnField(std::string_view, void* field, const FieldType& type) override { type.relink(field, clones_); }

    const CloneMap& clones_;
};

template <class T>
void Relink(Ref<T>& reference, const CloneMap& clones) {
    if (T* original = reference.Get()) reference = clones.Of(original);
}

template <HasFields T>
void Relink(T& value, const CloneMap& clones) {
    FieldRelinker relinker(clones);
    value.Fields(relinker);
}

template <class T>
concept HasReferences = requires(T& value, const CloneMap& clones) { Relink(value, clones); };

template <HasReferences T>
void Relink(std::vector<T>& list, const CloneMap& clones) {
    for (T& item : list) Relink(item, clones);
}

template <class Key, HasReferences Value>
void Relink(OrderedMap<Key, Value>& map, const CloneMap& clones) {
    for (auto& [key, value] : map) Relink(value, clones);
}

// The functions above for one type.

template <class T>
inline constexpr FieldType FieldTypeOf{
    [](void* field, const FieldData& data) {
        T& value = *static_cast<T*>(field);
        if constexpr (requires { ReadField(value, data); }) {
            ReadField(value, data);
        } else if constexpr (ReadFromText<T>) {
            ReadText(data.Text(), value);
        } else {
            SetFields(value, data.Element());
        }
    },
    [](void* field, const void* original) { *static_cast<T*>(field) = *static_cast<const T*>(original); },
    [](void* field, const CloneMap& clones) {
        if constexpr (HasReferences<T>) Relink(*static_cast<T*>(field), clones);
    }};

template <class T>
FieldReader& FieldReader::operator()(std::string_view name, T& field) {
    OnField(name, &field, FieldTypeOf<T>);
    return *this;
}

template <class T>
T FieldData::As() const {
    T value{};
    FieldTypeOf<T>.read(&value, *this);
    return value;
}

}  // namespace Engine
