#include "Base/TypeId.h"

#include <string_view>

namespace Base {

std::string Detail::TypeEntry::Name() const {
    // The compiler writes "... SignatureOf() [T = Kavo::Core::IEventBus]".
    std::string_view name = Signature;
    auto start = name.find("T = ");
    return std::string(name.substr(start + 4, name.size() - start - 5));
}

}  // namespace Base
