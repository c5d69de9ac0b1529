/*
 * Keeps the one shared generator, created on first use.
 */
#include "engine/base/Chance.h"

namespace Engine {

Random& Chance::Generator() {
    static Random generator;
    return generator;
}

void Chance::Seed(std::int32_t seed) { Generator() = Random(seed); }

}  // namespace Engine
