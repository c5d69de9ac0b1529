#include "localization/LocRichText.h"

namespace Qarn {

ENGINE_COMPONENT(LocRichText);

}  // namespace Qarn
