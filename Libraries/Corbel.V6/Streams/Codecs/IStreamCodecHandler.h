#pragma once

#include <exception>
#include <vector>

namespace Corbel::V6 {

// Translates between what a node's callers see and what the node below carries.
template <class TOuter, class TInner>
class IStreamCodecHandler {
public:
    virtual ~IStreamCodecHandler() = default;
    virtual TInner Encode(const TOuter& item) = 0;
    // Throws if the item can't be read.
    virtual TOuter Decode(const TInner& item) = 0;
    // Called when Decode() has thrown. The item is then skipped, unless this throws, too.
    virtual void HandleDecodeFailure(const TInner& item, const std::exception_ptr& exception) = 0;
};

// For streams in which one inner item carries any number of outer ones.
template <class TOuter, class TInner>
class IStreamMisoCodecHandler {
public:
    virtual ~IStreamMisoCodecHandler() = default;
    // If this throws, the read fails.
    virtual std::vector<TOuter> Decode(const TInner& item) = 0;
    virtual TInner Encode(const TOuter& item) = 0;
};

}  // namespace Corbel::V6
