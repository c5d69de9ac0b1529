#pragma once

#include <string>
#include <string_view>

#include "data/json/JSONObjectUtils.h"

namespace Qarn {

// Takes the members of a JSON object to the fields of a record, or the fields to the members. Fields have any type that
// JSONObjectUtils::LoadValue knows.
class JsonFields {
public:
    // A member that isn't there, or is null, leaves its field as it is. An optional without a value makes no member.
    //
    // Records in lists and dictionaries that need something to begin with get it from `makeEmpty`:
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

    // Throws if the member isn't there.
    template <class T>
    JsonFields& Required(std::string_view key, T& field) {
        if (source_ && !Has(key)) throw JsonError(std::string(key) + " is missing");
        return (*this)(key, field);
    }

    // Makes no member for 0, false and what is empty or unset.
    template <class T>
    JsonFields& OmitEmpty(std::string_view key, T& field) {
        const bool isOmitted = target_ && IsEmpty(field);
        return isOmitted ? *this : (*this)(key, field);
    }

    // An enumeration, or an optional one, that becomes `fallback` if the member holds an unknown name.
    template <class T, Engine::NamedEnum E>
    JsonFields& EnumOr(std::string_view key, T& field, E fallback) {
        if (target_) return (*this)(key, field);
        if (Has(key)) field = JSONObjectUtils::LoadEnumFieldOr((*source_)[key], fallback);
        return *this;
    }

    // An enumeration of which the clan server has the number in place of the name. One that no member has leaves the
    // field as it is.
    template <Engine::NamedEnum E>
    JsonFields& EnumAsInt(std::string_view key, E& field) {
        if (target_) JSONObjectUtils::SetFieldAsInt(*target_, key, field);
        if (source_) JSONObjectUtils::GetFieldAsInt(*source_, field, key);
        return *this;
    }

    // A dictionary whose keys are names in any letter case. An unknown one reads as `fallback`.
    template <Engine::NamedEnum E, class Value>
    JsonFields& IgnoreKeyCase(std::string_view key, Engine::OrderedMap<E, Value>& field, E fallback) {
        if (target_) return (*this)(key, field);
        const auto parseKey = [&](auto& name) { return JSONObjectUtils::ParseEnumIgnoringCase(name, fallback); };
        const auto load = [&] { field = JSONObjectUtils::LoadDictionary<E, Value>((*source_)[key], parseKey); };
        if (Has(key)) JSONObjectUtils::ReadAt(key, load);
        return *this;
    }

    // Sorts the keys of all that was written up to here.
    JsonFields& SortKeys() {
        if (target_) JSONObjectUtils::SortKeys(*target_);
        return *this;
    }

    // For fields that need more than a form of their own.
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
