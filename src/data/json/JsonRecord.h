#pragma once

namespace Qarn {

class Json;
class JsonFields;

// A record that names its fields once, in the order in which they are read and written:
//
//   void LibVIPEvent::Fields(JsonFields& f) {
//       f("Id", id_)("TitleKey", titleKey_).Required("Vip", vip_)("VipBuffs", vipBuffs_);
//   }
//
// Fields stands in a source file, which includes JsonFields.h: that takes long to compile.
class JsonRecord {
public:
    virtual ~JsonRecord() = default;

    // An error leaves the fields before it read.
    virtual void Load(const Json& json);
    virtual Json Save() const;

protected:
    virtual void Fields(JsonFields& f) = 0;
};

}  // namespace Qarn
