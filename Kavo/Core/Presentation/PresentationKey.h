#pragma once

namespace Kavo::Core {

// What is shown, so that a second request for the same can join it: a type, or a type with its argument. Arguments are
// compared by value; those of a type without equality are never the same. An empty key is never found.
class PresentationKey {
public:
    PresentationKey() = default;
    explicit PresentationKey(TypeId type) : _type(type) {}
    template <class TArgument>
    PresentationKey(TypeId type, Ref<TArgument> argument)
        : _type(type), _argument(std::move(argument)), _areEqual(&AreEqual<TArgument>) {}

    explicit operator bool() const { return _type != nullptr; }
    bool operator==(const PresentationKey& other) const {
        return _type && _type == other._type && _areEqual == other._areEqual &&
               (_argument == other._argument || _areEqual(_argument.get(), other._argument.get()));
    }

private:
    template <class TArgument>
    static bool AreEqual(const void* a, const void* b) {
        if constexpr (std::equality_comparable<TArgument>) {
            return *static_cast<const TArgument*>(a) == *static_cast<const TArgument*>(b);
        } else {
            return false;
        }
    }

    TypeId _type = nullptr;
    Ref<const void> _argument;
    bool (*_areEqual)(const void* a, const void* b) = nullptr;
};

}  // namespace Kavo::Core
