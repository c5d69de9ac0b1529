#pragma once

#include <vector>

#include "framework/Factory.h"

namespace Brimwick {

// Lets each folder add its own classes to a factory that all share. Stands in a source file, outside of functions:
//
//   const FactoryPart<std::string, BattleAction> part([](Factory<std::string, BattleAction>& actions) {
//       actions.RegisterType<ActionNop>("nop");
//       actions.RegisterType<ActionMove>("move");
//   });
template <class KeyType, class ClassType>
class FactoryPart {
public:
    using Whole = Factory<KeyType, ClassType>;

    explicit FactoryPart(void (*fill)(Whole&)) { Parts().push_back(fill); }

    // Built when it is first asked for, on whatever thread; never while the program is still starting. Never changes.
    static const Whole& All() {
        static const Whole whole = [] {
            Whole factory;
            for (const auto fill : Parts()) fill(factory);
            return factory;
        }();
        return whole;
    }

private:
    static std::vector<void (*)(Whole&)>& Parts() {
        static std::vector<void (*)(Whole&)> parts;
        return parts;
    }
};

}  // namespace Brimwick
