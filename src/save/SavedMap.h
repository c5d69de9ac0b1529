#pragma once

#include <string>
#include <vector>

#include "data/json/JSONObjectUtils.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// A dictionary in a save, such as the player's chests. Entries that only newer versions of the game know aren't in the
// dictionary, but are saved again.
template <Engine::NamedEnum Key, class Value>
class SavedMap : public Engine::OrderedMap<Key, Value> {
public:
    // Replaces what was there. `makeEmpty` creates the records that have no default constructor.
    template <class MakeEmpty = JSONObjectUtils::DefaultConstructor>
    void Load(const Json& json, const MakeEmpty& makeEmpty = {}) {
        const JSONObjectUtils::ReadAs<Value, MakeEmpty> read{makeEmpty};
        this->Clear();
        unknown_ = Json::Object();
        const std::vector<std::string>& names = json.Keys();
        for (std::size_t i = 0; i < names.size(); ++i) {
            const Json& value = json.Values()[i];
            if (const auto key = Engine::Enum::ParseIgnoringCase<Key>(names[i])) {
                JSONObjectUtils::ReadAt(names[i], [&] { this->Add(*key, read(value)); });
            } else {
                unknown_.Add(names[i], value.Clone());
            }
        }
    }
    Json Save() const {
        Json json = JSONObjectUtils::SaveDictionary(*this);
        for (std::size_t i = 0; i < unknown_.Keys().size(); ++i) {
            json.Add(unknown_.Keys()[i], unknown_.Values()[i].Clone());
        }
        return json;
    }

private:
    Json unknown_;
};

}  // namespace Qarn
