#pragma once

#include "clans/ClanEnums.h"
#include "network/NetworkRequestType.h"

namespace Qarn {

class ClanError {
public:
    // Returns the key of a text that says why the clan server has refused a request.
    static const char* ConvertErrorToKeyString(ClanResult result, NetworkRequestType request);
};

}  // namespace Qarn
