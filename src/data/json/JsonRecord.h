#pragma once

namespace Qarn {

class Json;
class JsonFields;

// Base class of records that are loaded from JSON and saved to it. Subclasses name their fields once, in the order in
// which they are saved:
//
//   void LibVIPEvent::Fields(JsonFields& f) {
//       f("Id", id_)("TitleKey", titleKey_).Required("Vip", vip_)("VipBuffs", vipBuffs_);
//   }
//
// Define Fields in a source file: the header JsonFields.h, which it needs, takes long to compile.
class JsonRecord {
public:
    virtual ~JsonRecord() = default;

    // Throws a JsonError; fields before the error have been loaded then.
    virtual void Load(const Json& json);
    virtual Json Save() const;

protected:
    virtual void Fields(JsonFields& f) = 0;
};

}  // namespace Qarn
