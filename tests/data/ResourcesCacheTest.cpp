/*
 * Checks that the cache keeps a skeleton alive through asset unloading until it is reset. The
 * first lookup, made before the file exists, also shows that a failure is not remembered.
 */
#include "data/rowformat/ResourcesCache.h"

#include <gtest/gtest.h>

#include <memory>

#include "engine/App.h"
#include "engine/animation/SkeletonData.h"
#include "engine/files/Assets.h"
#include "support/CapturedLog.h"
#include "support/TemporaryFolder.h"

namespace Qarn {
namespace {

TEST(ResourcesCacheTest, KeepsSkeletonsUntilTheReset) {
    const Engine::TemporaryFolder content;
    Engine::CapturedLog log;
    const Engine::App app{{.contentFolder = content.Path(), .artFolder = content.Path()}};
    const auto find = [] {
        return ResourcesCache::GetOrCreateSkeletonDataAsset("unit/wolf.scml/wolf_grey_SkeletonData");
    };
    EXPECT_EQ(find(), nullptr);
    EXPECT_EQ(log.Take(), "There is no skeleton data asset unit/wolf.scml/wolf_grey_SkeletonData\n");

    content.Write("unit/wolf.scml", "<any scml_version='1.0'><entity name='grey'/></any>");
    // A weak pointer keeps the test from owning the skeleton, so surviving UnloadUnused proves
    // that the cache holds it.
    const std::weak_ptr<const Engine::SkeletonData> wolf = find();
    Engine::Assets::UnloadUnused();
    ASSERT_FALSE(wolf.expired());
    EXPECT_EQ(find(), wolf.lock());

    ResourcesCache::ResetSkeletonDataAsset();
    Engine::Assets::UnloadUnused();
    EXPECT_TRUE(wolf.expired());
}

}  // namespace
}  // namespace Qarn
