/*
 * Finds a frame for a prize whose exact content is still open. The reward tree is searched
 * recursively for one category and tier that all its materials share, and these are then turned
 * into a sprite name. Without such a kind the name is empty.
 */
#include "ui/rewards/NestPrizeFrame.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "cards/FindMaterial.h"
#include "cards/MaterialDescriptor.h"
#include "config/LibRewardItemBranch.h"
#include "framework/Logging.h"

namespace Qarn {

using Brimwick::Logging;
using GameConfigs::LibRewardItemBranch;

namespace {

struct Kind {
    MaterialCategory category;
    std::int32_t tier;

    friend bool operator==(const Kind&, const Kind&) = default;
};

// Rewards that aren't materials have no kind.
std::optional<Kind> KindOf(const RewardItem& reward) {
    const MaterialDescriptor* material = FindMaterial(reward);
    return material ? std::optional(Kind{material->materialCategory, material->materialTier}) : std::nullopt;
}

// Returns the kind that all materials of the branch share.
std::optional<Kind> CommonKind(const LibRewardItemBranch& branch) {
    // A branch without leaves has no kind, and so neither has any branch above it, whatever the
    // leaves there are.
    if (branch.Leaves().empty()) return std::nullopt;
    const std::optional<Kind> kind = KindOf(branch.Leaves().front().Data());
    // If the first leaf is no material, the others may well compare equal to it, but the result is
    // still empty.
    const bool isCommon =
        std::ranges::all_of(branch.Leaves(), [&](const auto& leaf) { return KindOf(leaf.Data()) == kind; }) &&
        std::ranges::all_of(branch.Branches(), [&](const auto& child) { return CommonKind(child) == kind; });
    return isCommon ? kind : std::nullopt;
}

}  // namespace

std::string GetMaterialFrameSpriteName(MaterialCategory category, std::int32_t tier) {
    if (category != MaterialCategory::LEVEL_UP && category != MaterialCategory::EVOLVE) {
        Logging::LogErrorFormat("Unable to get background sprite name with category {0}", category);
        return {};
    }
    if (tier < 1 || tier > 4) {
        Logging::LogErrorFormat("Unable to find background sprite name with illegal tier {0} from legal category {1}",
                                tier, category);
        return {};
    }
    // LEVEL_UP with tier 3 gives "material_frame_lvl3", EVOLVE with tier 1 gives
    // "material_frame_rank1".
    return fmt::format("material_frame_{}{}", category == MaterialCategory::LEVEL_UP ? "lvl" : "rank", tier);
}

std::string GetNestPrizeFrameSpriteName(const LibRewardItemBranch& prize) {
    const std::optional<Kind> kind = CommonKind(prize);
    // Differing kinds are a normal case and aren't logged, unlike a shared kind with an unfit
    // category or tier.
    return kind ? GetMaterialFrameSpriteName(kind->category, kind->tier) : "";
}

}  // namespace Qarn
