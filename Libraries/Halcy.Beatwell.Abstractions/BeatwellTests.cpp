#include "Libraries/Halcy.Beatwell.Abstractions/Beatwell.h"

#include <gtest/gtest.h>

namespace Halcy::Beatwell::Abstractions {

TEST(Beatwell, RemembersTheLatestEvents) {
    std::vector<Ref<const IBeatwellEvent>> published;
    for (int i = 0; i < 1001; i++) {
        published.push_back(std::make_shared<IBeatwellEvent>());
        BeatwellManager::Publish(published.back());
    }
    published.erase(published.begin());
    EXPECT_EQ(BeatwellManager::Instance().Events(), published);
}

}  // namespace Halcy::Beatwell::Abstractions
