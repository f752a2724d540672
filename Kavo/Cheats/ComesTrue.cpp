/*
 * Polls a condition once per frame until it holds or the deadline in real time has passed.
 */
#include "Kavo/Cheats/ComesTrue.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Cheats {

Task<bool> ComesTrue(std::function<bool()> condition, double seconds, TestAutomation::CommandRequest request) {
    const auto& loop = FrameLoop::Current();
    const auto deadline = loop.Real() + seconds;
    while (loop.Real() < deadline) {
        // Checked before the first wait, so a condition that already holds costs no frame.
        if (condition()) {
            co_return true;
        }
        request.ThrowIfAbandoned();
        co_await NextFrame();
    }
    co_return false;
}

}  // namespace Kavo::Cheats
