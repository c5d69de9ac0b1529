#include "inbox/InboxMessageData.h"

#include "data/json/JsonFields.h"

namespace Qarn {

std::string InboxMessageData::In(GameLanguage language, const Texts& texts) {
    for (const GameLanguage wanted : {language, GameLanguage::English}) {
        if (const std::string* text = texts.Find(wanted)) return *text;
    }
    return "";
}

void InboxMessageData::Fields(JsonFields& f) {
    f("SequenceNumber", seqNumber).Required("Titles", titles)("Texts", texts);
}

}  // namespace Qarn
