#pragma once

#include <concepts>

namespace Brimwick {

// A record that fills itself from data, such as a JSON object.
template <class Record, class Data>
concept ILoader = requires(Record& record, const Data& data) {
    record.Load(data);
};

// A record that turns itself into data.
template <class Record, class Data>
concept ISaver = requires(Record& record) {
    { record.Save() } -> std::same_as<Data>;
};

template <class Record, class Data>
concept ISerializable = ILoader<Record, Data> && ISaver<Record, Data>;

}  // namespace Brimwick
