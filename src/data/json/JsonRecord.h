#pragma once

#include <string>
#include <string_view>

#include "data/json/JSONObjectUtils.h"

namespace Qarn {

// Takes the members of a JSON object to the fields of a record, or the fields to the members.
class JsonFields {
public:
    // A member that isn't there leaves its field as it is. An optional without a value makes no member.
    template <class T>
    JsonFields& operator()(std::string_view key, T& field) {
        Pass(key, field);
        return *this;
    }

    // Throws if the member isn't there.
    template <class T>
    JsonFields& Required(std::string_view key, T& field) {
        if (!Pass(key, field)) throw JsonError(std::string(key) + " is missing");
        return *this;
    }

private:
    friend class JsonRecord;
    explicit JsonFields(const Json& source) : source_(&source) {}
    explicit JsonFields(Json& target) : target_(&target) {}

    template <class T>
    bool Pass(std::string_view key, T& field) {
        if (!target_) return JSONObjectUtils::GetField(*source_, field, key);
        target_->Add(key, JSONObjectUtils::SaveValue(field));
        return true;
    }

    const Json* source_ = nullptr;
    Json* target_ = nullptr;
};

// A record that names its fields once, in the order in which they are read and written:
//
//   void LibVIPEvent::Fields(JsonFields& f) {
//       f("Id", id_)("TitleKey", titleKey_).Required("Vip", vip_)("VipBuffs", vipBuffs_);
//   }
class JsonRecord {
public:
    virtual ~JsonRecord() = default;

    // An error leaves the fields before it read.
    virtual void Load(const Json& json) {
        json.Keys();  // throws for what is no object
        JsonFields fields(json);
        Fields(fields);
    }
    virtual Json Save() const {
        Json json = Json::Object();
        JsonFields fields(json);
        const_cast<JsonRecord*>(this)->Fields(fields);  // which only reads them now
        return json;
    }

protected:
    virtual void Fields(JsonFields& f) = 0;
};

}  // namespace Qarn
