#pragma once

#include <algorithm>
#include <iterator>
#include <utility>
#include <vector>

namespace Brimwick::Mathematics {

// Looks a value up in a table of steps. A right-continuous one has the value of a key from there upward; a
// left-continuous one up to the key and including it. Beyond the open end it is infValue.
template <class TArg, class TVal>
class DirectionalContinuousStepFunction {
public:
    using Step = std::pair<TArg, TVal>;

    // In any order.
    DirectionalContinuousStepFunction(std::vector<Step> intervalsData, bool isRightContinuous, TVal infValue = {})
        : infValue_(std::move(infValue)),
          intervalsData_(std::move(intervalsData)),
          isRightContinuous_(isRightContinuous) {
        std::ranges::sort(intervalsData_, {}, &Step::first);
    }

    const TVal& CalcValue(const TArg& arg) const {
        return isRightContinuous_ ? CalcValueRightContinious(arg) : CalcValueLeftContinious(arg);
    }

private:
    const TVal& CalcValueRightContinious(const TArg& arg) const {
        const auto next = std::ranges::upper_bound(intervalsData_, arg, {}, &Step::first);
        return next == intervalsData_.begin() ? infValue_ : std::prev(next)->second;
    }
    const TVal& CalcValueLeftContinious(const TArg& arg) const {
        const auto step = std::ranges::lower_bound(intervalsData_, arg, {}, &Step::first);
        return step == intervalsData_.end() ? infValue_ : step->second;
    }

    TVal infValue_;
    std::vector<Step> intervalsData_;
    bool isRightContinuous_;
};

}  // namespace Brimwick::Mathematics
