#pragma once

// What nearly every file needs. Headers that others stand on are included here and nowhere by hand.
#include <algorithm>
#include <array>
#include <atomic>
#include <chrono>
#include <cmath>
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <cstring>
#include <exception>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include <boost/describe.hpp>
#include <boost/json.hpp>

#include "Base/AsyncLock.h"
#include "Base/Cancellation.h"
#include "Base/Clock.h"
#include "Base/Errors.h"
#include "Base/Event.h"
#include "Base/EventBus.h"
#include "Base/Handle.h"
#include "Base/Object.h"
#include "Base/Reactive.h"
#include "Base/Subscription.h"
#include "Base/Task.h"
#include "Base/Threads.h"
#include "Base/Time.h"
