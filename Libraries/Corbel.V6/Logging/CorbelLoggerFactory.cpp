/*
 * Makes loggers from one configuration and tags them with shortened type names. Shared loggers are
 * cached by tag, while for tracked ones only a count is kept. The mutex guards both maps.
 */
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

Ref<const CorbelLogger> CorbelLoggerFactory::SharedLogger(std::string typeName) {
    auto tag = ShortTypeName(typeName);
    std::lock_guard lock(_mutex);
    // The first request inserts a null that is filled under the same lock, so two threads can't
    // make two loggers. Classes that differ only in their namespace share one.
    auto& logger = _shared[tag];
    if (!logger) {
        logger = MakeLogger(tag);
    }
    return logger;
}

Ref<const CorbelLogger> CorbelLoggerFactory::TrackedLogger(std::string typeName) {
    auto name = ShortTypeName(typeName);
    int number = 0;
    {
        std::lock_guard lock(_mutex);
        number = ++_tracked[name];
    }
    // Needs no lock any more, as MakeLogger() only reads the const configuration.
    return MakeLogger(name + "|InstanceId=" + std::to_string(number) + "|");
}

Ref<const CorbelLogger> CorbelLoggerFactory::MakeLogger(std::string tag) const {
    return std::make_shared<CorbelLogger>(_configuration.Targets, _configuration.Scope, std::move(tag),
                                          _configuration.Level);
}

std::string ShortTypeName(std::string_view name) {
    // Must be tried before the other cases, which would copy this long spelling of std::string
    // piece by piece.
    static constexpr std::string_view text =
        "std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >";
    std::string result;
    // "A::Codec<B::C, D>" becomes "Codec<C,D>": the first "::" erases "A", the second only what
    // follows the "<".
    while (!name.empty()) {
        if (name.starts_with(text)) {
            result += "string";
            name.remove_prefix(text.size());
        } else if (name.starts_with("::")) {
            // Removes the namespace or the enclosing class that stands before this.
            auto start = result.find_last_of("<,");
            result.erase(start == std::string::npos ? 0 : start + 1);
            name.remove_prefix(2);
        } else {
            // Drops each space, also the one after a comma.
            if (name.front() != ' ') {
                result += name.front();
            }
            name.remove_prefix(1);
        }
    }
    return result;
}

}  // namespace Corbel::V6
