#pragma once

namespace Base {

// For what belongs to the main thread. A coroutine gets to other threads by awaiting files or HTTP.
void ThrowOnOtherThreads();

}  // namespace Base
