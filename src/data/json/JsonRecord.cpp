#include "data/json/JsonRecord.h"

#include "data/json/JsonFields.h"

namespace Qarn {

void JsonRecord::Load(const Json& json) {
    json.Keys();  // throws if it isn't an object
    JsonFields fields(json);
    Fields(fields);
}

Json JsonRecord::Save() const {
    Json json = Json::Object();
    JsonFields fields(json);
    const_cast<JsonRecord*>(this)->Fields(fields);  // doesn't change them when saving
    return json;
}

}  // namespace Qarn
