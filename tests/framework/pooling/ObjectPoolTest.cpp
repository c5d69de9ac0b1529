/*
 * Checks a generic pool that makes its objects through CreateObject, and a pool of lists. Numbers
 * counts the objects it makes, so the tests can see when the pool grows. Init has to come before
 * Get can give an object, and objects are told apart by pointer, not by value.
 */
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "framework/pooling/ListPool.h"
#include "framework/pooling/ObjectPoolGeneric.h"

namespace Brimwick::ObjectPooling {
namespace {

using testing::ThrowsMessage;

using Number = std::shared_ptr<int>;

// A pool of the numbers 0, 1, 2 and so on.
struct Numbers : ObjectPoolGeneric<Number> {
    Number CreateObject() override { return std::make_shared<int>(created++); }
    int created = 0;
};

TEST(ObjectPool, GrowsWithTheNumberOfObjectsInUse) {
    struct Case {
        int initialSize, maxSize;
        bool fixedSize;
        std::vector<int> created;  // after each Get
        bool exhausted;
    };
    for (const Case& test : {
             // The pool grows in leaps when it runs out: the third Get raises the total from 2 to
             // 5, the sixth from 5 to 13. Without a fixed size the maximum of 1 does not stop it.
             // With one, growth is cut off at 4 and the fifth Get gives null.
             Case{0, 1, false, {1, 2, 5, 5, 5, 13}, false},
             Case{1, 4, true, {1, 2, 4, 4, 4}, true},
         }) {
        Numbers pool;
        EXPECT_EQ(pool.Get(), nullptr);
        pool.Init(test.initialSize, test.maxSize, test.fixedSize);
        std::vector<int> created;
        Number last;
        for (std::size_t i = 0; i < test.created.size(); ++i) {
            last = pool.Get();
            created.push_back(pool.created);
        }
        EXPECT_EQ(created, test.created);
        EXPECT_EQ(last == nullptr, test.exhausted);
    }
}

TEST(ObjectPool, TakesBackOnlyObjectsInUse) {
    const auto refused = ThrowsMessage<std::invalid_argument>("Object is not from pool");
    Numbers pool;
    pool.Init(3, 3, true);
    const Number a = pool.Get(), b = pool.Get(), c = pool.Get();
    pool.Return(b);
    // Refused are an object already returned, a different object with an equal value, and null.
    for (const Number& invalid : {b, std::make_shared<int>(*a), Number()}) {
        EXPECT_THAT([&] { pool.Return(invalid); }, refused);
    }
    EXPECT_EQ(pool.Get(), b);
    EXPECT_EQ(pool.Get(), nullptr);

    // After Reset no object counts as in use, so a is refused, and three can be taken again
    // without another Init.
    pool.Reset();
    EXPECT_THAT([&] { pool.Return(a); }, refused);
    EXPECT_NE(pool.Get(), nullptr);
    EXPECT_NE(pool.Get(), nullptr);
    EXPECT_NE(pool.Get(), nullptr);
    EXPECT_EQ(pool.Get(), nullptr);
}

TEST(ListPool, KeepsTheMemoryOfItsLists) {
    auto list = ListPool<int>::Get();
    EXPECT_GE(list->capacity(), 10u);
    list->assign(50, 7);
    const int* const memory = list->data();
    ListPool<int>::Release(list);
    list = ListPool<int>::Get();
    EXPECT_TRUE(list->empty());
    // The list comes back empty but with the same buffer, so refilling it up to 50 elements needs
    // no allocation.
    EXPECT_EQ(list->data(), memory);
    ListPool<int>::Release(list);
    ListPool<int>::Release(nullptr);
}

}  // namespace
}  // namespace Brimwick::ObjectPooling
