#pragma once

#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

namespace Brimwick::Mathematics {

// A step function, given by a table of keys and values. If it is right-continuous, a value holds from its key up to the
// next one; if left-continuous, down to the one before. Arguments below the first or above the last key give infValue.
template <class TArg, class TVal>
class DirectionalContinuousStepFunction {
public:
    using Step = std::pair<TArg, TVal>;

    // The steps may have any order.
    DirectionalContinuousStepFunction(std::vector<Step> intervalsData, bool isRightContinuous, TVal infValue = {})
        : infValue_(std::move(infValue)),
          intervalsData_(std::move(intervalsData)),
          isRightContinuous_(isRightContinuous) {
        std::ranges::sort(intervalsData_, {}, &Step::first);
    }

    const TVal& CalcValue(const TArg& arg) const {
        if (isRightContinuous_) {
            const auto next = std::ranges::upper_bound(intervalsData_, arg, {}, &Step::first);
            return next == intervalsData_.begin() ? infValue_ : std::prev(next)->second;
        }
        const auto step = std::ranges::lower_bound(intervalsData_, arg, {}, &Step::first);
        return step == intervalsData_.end() ? infValue_ : step->second;
    }

private:
    TVal infValue_;
    std::vector<Step> intervalsData_;
    bool isRightContinuous_;
};

}  // namespace Brimwick::Mathematics
