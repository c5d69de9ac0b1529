#pragma once

#include <concepts>

namespace Brimwick {

// A record that can load itself from Data, such as a JSON object.
template <class Record, class Data>
concept ILoader = requires(Record& record, const Data& data) { record.Load(data); };

// A record that can save itself as Data.
template <class Record, class Data>
concept ISaver = requires(Record& record) {
    { record.Save() } -> std::same_as<Data>;
};

template <class Record, class Data>
concept ISerializable = ILoader<Record, Data> && ISaver<Record, Data>;

}  // namespace Brimwick
