#include "localization/RawRichText.h"

namespace Qarn {

ENGINE_COMPONENT(RawRichText);

}  // namespace Qarn
