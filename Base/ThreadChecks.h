#pragma once

namespace Base {

// Protects what only the main thread may use. A coroutine gets to other threads by awaiting files or HTTP.
void ThrowOnOtherThreads();

}  // namespace Base
