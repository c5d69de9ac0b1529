#pragma once

#include "framework/events/Event.h"

namespace Qarn {

using NarratorFinishedEvent = Brimwick::Events::NamedEvent<"NarratorFinished">;

}  // namespace Qarn
