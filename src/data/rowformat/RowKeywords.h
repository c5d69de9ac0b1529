#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <string>
#include <type_traits>

#include "data/rowformat/ZothgridFileParser.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// For a field that gets "blast" from the token "fx/blast.png".
template <class T, class Value>
struct FileName {
    explicit FileName(Value T::*field) : field(field) {}
    Value T::*field;
};

// What the keywords of a row file set in an object of class T. One more costs a line:
//
//   void UnitType::Parse(RowParams row) {
//       static const RowKeywords<UnitType> keywords = {
//           {"velocity", &UnitType::velocity_},                            // the token behind the keyword
//           {"shadow", FileName(&UnitType::shadow_), &UnitType::anchor_},  // one token, and two for a vector
//           {"bomber", &UnitType::explodes_, &UnitType::slug_},            // true without a token, and a token
//           {"evasion", [](UnitType& unit, RowParams row) { unit.evasion_ = GetFloatParam(row, 1) / 100; }},
//           {"health", &UnitType::ReadHealth},
//       };
//       if (!keywords.Read(*this, row)) Logging::LogErrorFormat("Not supported key {0}", row[0]);
//   }
template <class T>
class RowKeywords {
    using Reader = std::function<int(T&, RowParams)>;

public:
    struct Keyword {
        template <class... Fields>
        requires(!std::invocable<Fields, T&, RowParams> && ...) Keyword(const char* name, Fields... fields)
            : name(name), read([=](T& object, RowParams row) {
                  int index = 1;
                  (ReadField(object, fields, row, index), ...);
                  return index;
              }) {}

        // A function gets the row from the keyword on. It may return how many tokens it takes, if another keyword can
        // follow.
        template <std::invocable<T&, RowParams> Function>
        Keyword(const char* name, Function function) : name(name) {
            if constexpr (std::is_void_v<std::invoke_result_t<Function, T&, RowParams>>) {
                read = [=](T& object, RowParams row) { return std::invoke(function, object, row), row.Count(); };
            } else {
                read = function;
            }
        }

        const char* name;
        Reader read;
    };

    RowKeywords(std::initializer_list<Keyword> keywords) {
        for (const Keyword& keyword : keywords) readers_.Add(keyword.name, keyword.read);
    }

    // Reads the keyword that the row begins with. Gives how many tokens it took, or 0 if there is no such keyword.
    int Read(T& object, RowParams row) const {
        const Reader* read = readers_.Find(row[0]);
        return read ? (*read)(object, row) : 0;
    }

private:
    template <class Owner, class Value>
    static void ReadField(T& object, Value Owner::*member, RowParams row, int& index) {
        Value& field = object.*member;
        if constexpr (std::same_as<Value, bool>) {
            field = true;
        } else if constexpr (std::same_as<Value, std::int32_t>) {
            field = GetIntParam(row, index++);
        } else if constexpr (std::same_as<Value, float>) {
            field = GetFloatParam(row, index++);
        } else if constexpr (std::same_as<Value, Engine::Vec2>) {
            field = GetVector2(row, index, index + 1);
            index += 2;
        } else if constexpr (std::same_as<Value, std::string>) {
            field = GetStringParam(row, index++).value_or("");
        } else {
            field = GetStringParam(row, index++);
        }
    }
    template <class Owner, class Value>
    static void ReadField(T& object, FileName<Owner, Value> name, RowParams row, int& index) {
        object.*name.field = GetFileNameWithoutExtension(row, index++);
    }

    Engine::OrderedMap<std::string, Reader> readers_;
};

}  // namespace Qarn
