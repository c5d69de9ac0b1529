#pragma once

#include <memory>
#include <vector>

namespace Qarn {

// Interface of level data that is copied for each battle, because a battle changes it.
template <class T>
class IFightClonable {
public:
    virtual ~IFightClonable() = default;
    virtual std::unique_ptr<T> FightClone() const = 0;
};

// Functions that copy collections of IFightClonable objects.
class FightCloneUtils {
public:
    // An object that is in the list twice is copied twice.
    template <class Pointer>
    static std::vector<Pointer> FightCloneList(const std::vector<Pointer>& list) {
        std::vector<Pointer> copy;
        for (const Pointer& element : list) copy.push_back(element->FightClone());
        return copy;
    }
};

}  // namespace Qarn
