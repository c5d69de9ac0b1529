#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <string>

#include "data/rowformat/RowReader.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// Marks a field that stores only the name of a file: "blast" for the token "fx/blast.png".
template <class T, class Value>
struct FileName {
    explicit FileName(Value T::* field) : field(field) {}
    void operator()(T& object, RowReader& row) const { object.*field = row.FileName(); }

    Value T::* field;
};

// A table of the keywords of a row file, with the fields of class T that each sets:
//
//   void UnitType::Parse(RowParams row) {
//       static const RowKeywords<UnitType> keywords = {
//           {"velocity", &UnitType::velocity},                                     // one token
//           {"shadow", FileName(&UnitType::shadowName), &UnitType::shadowAnchor},  // one token, and two for a vector
//           {"boss", &UnitType::boss},                                             // true, without a token
//           {"evasion", [](UnitType& unit, RowReader& row) { unit.evasion = row.Float() / 100; }},
//       };
//       RowReader reader(row, 0);
//       if (!keywords.Read(*this, reader)) Logging::LogErrorFormat("Not supported key {0}", row[0]);
//   }
template <class T>
class RowKeywords {
    using Reader = std::function<void(T&, RowReader&)>;

public:
    struct Keyword {
        // Each field or function reads the tokens that it needs.
        template <class... Fields>
        Keyword(const char* name, Fields... fields)
            : name(name), read([=](T& object, RowReader& row) { (ReadField(object, fields, row), ...); }) {}

        const char* name;
        Reader read;
    };

    RowKeywords(std::initializer_list<Keyword> keywords) {
        for (const Keyword& keyword : keywords) readers_.Add(keyword.name, keyword.read);
    }

    // Reads the next keyword and its values. Returns false, and reads nothing, if the next token isn't one of the
    // keywords.
    bool Read(T& object, RowReader& row) const {
        if (!row.HasMore()) return false;
        const Reader* read = readers_.Find(row.Word());
        if (read) {
            (*read)(object, row);
        } else {
            row.StepBack();
        }
        return read;
    }

private:
    template <class Field>
    static void ReadField(T& object, const Field& field, RowReader& row) {
        if constexpr (std::invocable<const Field&, T&, RowReader&>) {
            std::invoke(field, object, row);
        } else {
            ReadValue(row, object.*field);
        }
    }

    Engine::OrderedMap<std::string, Reader> readers_;
};

}  // namespace Qarn
