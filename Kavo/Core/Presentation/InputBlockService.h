#pragma once

#include "Engine/UI/Camera.h"
#include "Engine/UI/Canvas.h"

namespace Kavo::Core {

// A block covers all raycasters, except those for which these functions return false.
struct InputBlockOptions {
    std::function<bool(const CanvasRaycaster& raycaster)> ShouldBlockCanvasRaycaster;
    std::function<bool(const WorldRaycaster& raycaster)> ShouldBlockWorldRaycaster;
};

// Takes all taps away while a flow runs that must not be interrupted. Each flow blocks and unblocks under its own name;
// blocks nest, and what was off before stays off.
class IInputBlockService {
public:
    virtual ~IInputBlockService() = default;
    // Raycasters that come later are not blocked.
    virtual void BlockInput(std::string source, const InputBlockOptions& options = {}) = 0;
    // Ends the newest block of that name, if there is one.
    virtual void UnblockInput(std::string_view source) = 0;
};

class InputBlockService final : public Object, public IInputBlockService {
public:
    void BlockInput(std::string source, const InputBlockOptions& options) override;
    void UnblockInput(std::string_view source) override;
    // Ends all blocks.
    void Dispose() override;

private:
    struct Block {
        std::string Source;
        std::vector<Handle<Component>> Raycasters;
    };

    void Add(Block& block, const Handle<Component>& raycaster);
    bool IsBlocked(const Handle<Component>& raycaster) const;

    std::vector<Block> _blocks;  // oldest first
};

}  // namespace Kavo::Core
