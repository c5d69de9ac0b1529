#pragma once

#include <memory>
#include <vector>

namespace Qarn {

// Level data of which each battle gets a copy, so that it can use up or change what the next one needs again.
template <class T>
class IFightClonable {
public:
    virtual ~IFightClonable() = default;
    virtual std::unique_ptr<T> FightClone() const = 0;
};

class FightCloneUtils {
public:
    // For what is held by pointers. What stands in the list twice becomes two copies.
    template <class Pointer>
    static std::vector<Pointer> FightCloneList(const std::vector<Pointer>& list) {
        std::vector<Pointer> copy;
        for (const Pointer& element : list) copy.push_back(element->FightClone());
        return copy;
    }
};

}  // namespace Qarn
