#include "host/foundation/sparsearray.h"

#include <gtest/gtest.h>

#include <random>

namespace {

TEST(SparseArrays, HoldWhatAPlainArrayWouldHold) {
    std::minstd_rand random(1);
    const auto below = [&](std::size_t end) { return std::size_t(random()) % end; };
    Util::SparseArray<int> sparse(1000, 7);
    std::vector<int> plain(1000, 7);
    for (int round = 0; round < 200; ++round) {
        const std::size_t place = below(plain.size());
        sparse[place] = plain[place] = round;
        constexpr std::size_t kSteps[] = {1, 3, 8};
        const std::size_t step = kSteps[below(std::size(kSteps))], first = below(step);
        const auto change = [=](int& value) { value = (value * 3 + round) % 10'007; };
        sparse.ChangeEach(first, step, change);
        for (std::size_t i = first; i < plain.size(); i += step) change(plain[i]);
    }
    for (std::size_t i = 0; i < plain.size(); ++i) ASSERT_EQ(std::as_const(sparse)[i], plain[i]) << i;
    EXPECT_TRUE(Util::SparseArray<int>(1000).IsBlank(999));
}

}  // namespace
