#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "data/json/JSONObjectUtils.h"

namespace Qarn {

// Loads the fields of a record from a JSON object, or saves them to it. Fields can have any type that
// JSONObjectUtils::LoadValue supports.
class JsonFields {
public:
    // Loads or saves one field. If the member is missing or null, the field doesn't change. An optional without a value
    // isn't saved.
    //
    // `makeEmpty` creates the records of a list or dictionary if they have no default constructor:
    //   f("Mapnodes", nodes_, [this] { return MapNodeProgress(modified_); });
    template <class T, class MakeEmpty = JSONObjectUtils::DefaultConstructor>
    JsonFields& operator()(std::string_view key, T& field, const MakeEmpty& makeEmpty = {}) {
        if (source_) {
            JSONObjectUtils::GetField(*source_, field, key, makeEmpty);
        } else {
            target_->Add(key, JSONObjectUtils::SaveValue(field));
        }
        return *this;
    }

    // Throws if the member is missing.
    template <class T>
    JsonFields& Required(std::string_view key, T& field) {
        if (source_ && !Has(key)) throw JsonError(std::string(key) + " is missing");
        return (*this)(key, field);
    }

    // Doesn't save a field that is 0, false, empty or unset.
    template <class T>
    JsonFields& OmitEmpty(std::string_view key, T& field) {
        const bool isOmitted = target_ && IsEmpty(field);
        return isOmitted ? *this : (*this)(key, field);
    }

    // An enumeration, or an optional one, that is set to `fallback` if the member is an unknown name.
    template <class T, Engine::NamedEnum E>
    JsonFields& EnumOr(std::string_view key, T& field, E fallback) {
        if (target_) return (*this)(key, field);
        if (Has(key)) field = JSONObjectUtils::LoadEnumFieldOr((*source_)[key], fallback);
        return *this;
    }

    // An enumeration that is saved as a number instead of a name, as the clan server expects it. An unknown number
    // doesn't change the field.
    template <Engine::NamedEnum E>
    JsonFields& EnumAsInt(std::string_view key, E& field) {
        if (target_) JSONObjectUtils::SetFieldAsInt(*target_, key, field);
        if (source_) JSONObjectUtils::GetFieldAsInt(*source_, field, key);
        return *this;
    }

    // A dictionary whose keys are enumeration names in any letter case. An unknown one is loaded as `fallback`.
    template <Engine::NamedEnum E, class Value>
    JsonFields& IgnoreKeyCase(std::string_view key, Engine::OrderedMap<E, Value>& field, E fallback) {
        if (target_) return (*this)(key, field);
        const auto parseKey = [&](auto& name) { return JSONObjectUtils::ParseEnumIgnoringCase(name, fallback); };
        const auto load = [&] { field = JSONObjectUtils::LoadDictionary<E, Value>((*source_)[key], parseKey); };
        if (Has(key)) JSONObjectUtils::ReadAt(key, load);
        return *this;
    }

    // An array of records, which are looked up by one of their fields or properties. Throws if two have the same value.
    template <class Key, class Record, class KeyOf>
    JsonFields& IndexedBy(std::string_view key, Engine::OrderedMap<Key, Record>& field, KeyOf keyOf) {
        if (target_) {
            const auto saveRecord = [](const auto& entry) { return entry.second.Save(); };
            target_->Add(key, JSONObjectUtils::SaveToArray(field, saveRecord));
            return *this;
        }
        if (!Has(key)) return *this;
        JSONObjectUtils::ReadAt(key, [&] {
            field.Clear();
            for (Record& record : JSONObjectUtils::LoadFromArray<Record>((*source_)[key])) {
                const Key id = std::invoke(keyOf, record);
                field.Add(id, std::move(record));
            }
        });
        return *this;
    }

    // Sorts the keys of everything that has been saved so far.
    JsonFields& SortKeys() {
        if (target_) JSONObjectUtils::SortKeys(*target_);
        return *this;
    }

    // Whether this loads or saves, for fields that are handled differently in one of the two.
    bool IsLoading() const { return source_; }

private:
    friend class JsonRecord;
    explicit JsonFields(const Json& source) : source_(&source) {}
    explicit JsonFields(Json& target) : target_(&target) {}

    bool Has(std::string_view key) const {
        const Json::Kind kind = (*source_)[key].GetKind();
        return kind != Json::Kind::Nothing && kind != Json::Kind::Null;
    }

    template <class T>
    static bool IsEmpty(const T& value) {
        if constexpr (requires { value.empty(); }) {
            return value.empty();
        } else if constexpr (requires { value.IsEmpty(); }) {
            return value.IsEmpty();
        } else {
            return value == T{};
        }
    }

    const Json* source_ = nullptr;
    Json* target_ = nullptr;
};

}  // namespace Qarn
