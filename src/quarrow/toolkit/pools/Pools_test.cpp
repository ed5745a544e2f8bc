#include <gtest/gtest.h>

#include "engine/tasks/TaskLoop.h"
#include "quarrow/toolkit/pools/BasePool.h"
#include "quarrow/toolkit/pools/PooledList.h"

namespace Infrastructure::Pool {
namespace {

TEST(PooledList, ComesBackEmptyWithTheRoomItHadGrownTo) {
    const std::string* storage = nullptr;
    {
        PooledList<std::string> list(2);
        for (int i = 0; i < 100; ++i) list->push_back("reward");
        storage = list->data();
    }
    PooledList<std::string> first(2), second(2);
    EXPECT_TRUE(first->empty());
    EXPECT_GE(first->capacity(), 100u);
    EXPECT_EQ(first->data(), storage);
    EXPECT_NE(second->data(), storage);
    PooledList<std::string> moved = std::move(first);
    EXPECT_EQ(moved->data(), storage);
}

TEST(BasePool, WarnsAboveItsLimitAndReusesWhatCameBack) {
    int made = 0;
    std::string told;
    BasePool<int*>::Functions functions;
    functions.create = [&] { return new int(++made); };
    functions.createAsync = [&](Engine::CancellationToken) -> Engine::Task<int*> {
        co_return new int(++made);
    };
    functions.get = [&](int* item) { told += "get" + std::to_string(*item) + " "; };
    functions.release = [&](int* item) { told += "release" + std::to_string(*item) + " "; };
    functions.destroy = [&](int* item) { delete item; };
    EXPECT_THROW(BasePool<int*>("key", functions, -1, 1), std::invalid_argument);
    EXPECT_THROW(BasePool<int*>("key", functions, 0, 0), std::invalid_argument);

    BasePool<int*> pool("Coins", functions, 1, 1);
    pool.PreWarm();
    Engine::LogRecorder log;
    int* first = pool.Get();
    EXPECT_EQ(log.Take(), "");
    int* second = pool.Get();
    EXPECT_TRUE(log.Contains("WARNING! Coins pool limit is reached! Count = 2. Limit = 1"));
    pool.Release(first);
    pool.Release(first);
    EXPECT_EQ(pool.Get(), first);
    pool.ReleaseAll();
    EXPECT_EQ(told, "get1 get2 release1 get1 release1 release2 ");
    pool.Unregister(second);
    delete second;
    pool.Destroy();
    EXPECT_EQ(made, 2);
}

}  // namespace
}  // namespace Infrastructure::Pool
