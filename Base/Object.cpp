/*
 * Keeps one atomic count of live objects, and turns type information into short readable names for
 * error messages.
 */
#include "Base/Object.h"

#include "Base/Errors.h"

#include <cxxabi.h>

namespace Base {

static std::atomic<std::size_t> liveObjects = 0;

Object::Object() {
    // Relaxed order is enough, as the counter guards no other data.
    liveObjects.fetch_add(1, std::memory_order_relaxed);
}

Object::~Object() {
    liveObjects.fetch_sub(1, std::memory_order_relaxed);
}

std::size_t Object::LiveCount() {
    return liveObjects.load(std::memory_order_relaxed);
}

std::string TypeNameOf(const std::type_info& type) {
    int status = 0;
    // The demangler allocates its text with malloc, so free has to release it.
    std::unique_ptr<char, void (*)(void*)> full(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    std::string name = status == 0 ? full.get() : type.name();
    // The last "::" outside of template arguments ends the namespaces.
    std::size_t start = 0;
    int depth = 0;
    // In "Base::Ref<Base::Object>" the first "::" sets start to 6 and the inner one is skipped at
    // depth 1, which leaves "Ref<Base::Object>".
    for (std::size_t i = 0; i + 1 < name.size(); i++) {
        if (name[i] == '<' || name[i] == '(') {
            depth++;
        } else if (name[i] == '>' || name[i] == ')') {
            depth--;
        } else if (depth == 0 && name[i] == ':' && name[i + 1] == ':') {
            start = i + 2;
        }
    }
    return name.substr(start);
}

void ThrowNotShared(const std::type_info& type) {
    throw InvalidOperationError(
        TypeNameOf(type) +
        " is not a shared object yet: start flows and subscribe in Created(), not in a constructor.");
}

}  // namespace Base
