#include "Kavo/Core/Presentation/InputBlockService.h"

#include "Engine/Scene/Scene.h"

#include "Kavo/Core/CheatSystem/CheatsController.h"
#include "Kavo/Core/UI/ScreenOverlayView.h"

namespace Kavo::Core {

void InputBlockService::BlockInput(std::string source, const InputBlockOptions& options) {
    Block block{std::move(source), {}};
    for (const auto& root : Scene::Current().Roots()) {
        for (const auto& raycaster : root->AllInChildren<CanvasRaycaster>()) {
            // The overlay that catches all taps has to go on doing so, also over what the options spare. Developers
            // need their panel to see why the game hangs.
            const bool isSpared = raycaster->Get<ScreenOverlayView>() || raycaster->Get<CheatsPanelView>();
            if (!isSpared && (!options.ShouldBlockCanvasRaycaster || options.ShouldBlockCanvasRaycaster(*raycaster))) {
                Add(block, raycaster);
            }
        }
    }
    for (auto* camera : Camera::InOrder()) {
        auto raycaster = camera->Get<WorldRaycaster>();
        if (raycaster && (!options.ShouldBlockWorldRaycaster || options.ShouldBlockWorldRaycaster(*raycaster))) {
            Add(block, raycaster);
        }
    }
    _blocks.push_back(std::move(block));
}

// A raycaster that was off before any block doesn't join this one, so that it stays off afterwards.
void InputBlockService::Add(Block& block, const Handle<Component>& raycaster) {
    if (raycaster->IsEnabled()) {
        raycaster->SetEnabled(false);
    } else if (!IsBlocked(raycaster)) {
        return;
    }
    block.Raycasters.push_back(raycaster);
}

bool InputBlockService::IsBlocked(const Handle<Component>& raycaster) const {
    return std::ranges::any_of(_blocks, [&](const Block& block) {
        return std::ranges::find(block.Raycasters, raycaster) != block.Raycasters.end();
    });
}

void InputBlockService::UnblockInput(std::string_view source) {
    auto newest =
        std::find_if(_blocks.rbegin(), _blocks.rend(), [&](const Block& each) { return each.Source == source; });
    if (newest == _blocks.rend()) {
        return;
    }
    auto block = std::move(*newest);
    _blocks.erase(std::next(newest).base());
    for (const auto& raycaster : block.Raycasters) {
        if (raycaster && !IsBlocked(raycaster)) {
            raycaster->SetEnabled(true);
        }
    }
}

void InputBlockService::Dispose() {
    while (!_blocks.empty()) {
        UnblockInput(std::string(_blocks.back().Source));
    }
}

}  // namespace Kavo::Core
