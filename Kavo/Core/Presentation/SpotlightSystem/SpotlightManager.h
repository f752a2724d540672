/*
 * Declares the manager that holds the whole state of the spotlight, and its installer. The
 * services come with the constructor, while the view arrives later through SetView(). Targets are
 * in _promoted only while _isActive is set, and Hide() clears both together.
 */
#pragma once

#include "Kavo/Core/Presentation/InputBlockService.h"
#include "Kavo/Core/Presentation/SpotlightSystem/ISpotlightManager.h"
#include "Kavo/Core/Presentation/SpotlightSystem/PromotedElement.h"
#include "Kavo/Core/Presentation/SpotlightSystem/SpotlightOverlayView.h"
#include "Kavo/Core/Presentation/WidgetSystem/WidgetSystemRoot.h"
#include "Kavo/Core/UI/CameraProvider.h"

namespace Kavo::Core {

class SpotlightManager final : public Object, public ISpotlightManager {
public:
    // Blocking and unblocking must name the same source, or the block would stay after the
    // spotlight is hidden.
    static constexpr auto InputBlockSource = "SpotlightManager";

    SpotlightManager(Ref<SpotlightUiRoot> uiRoot, Ref<IInputBlockService> inputBlock, Ref<ICameraProvider> cameras)
        : _uiRoot(std::move(uiRoot)), _inputBlock(std::move(inputBlock)), _cameras(std::move(cameras)) {}

    // Called by the spotlight's widget. Without a view, showing the spotlight throws.
    void SetView(Handle<SpotlightOverlayView> view) { _view = std::move(view); }

    void Show(const SpotlightOptions& options) override;
    Task<> ShowAsync(SpotlightOptions options, CancellationToken token) override;
    void Hide() override;
    Task<> HideAsync(CancellationToken token) override;
    void AddTarget(const Handle<Component>& target) override;
    void RemoveTarget(const Handle<Component>& target) override;
    // Puts lifted objects back and frees the input, which would otherwise outlast the manager.
    void Dispose() override { Hide(); }

private:
    void Activate(SpotlightOptions options);
    void Promote(SceneObject& target, bool isInWorld);
    void LimitInteraction();
    bool IsPromoted(const SceneObject& object) const;

    Ref<SpotlightUiRoot> _uiRoot;
    Ref<IInputBlockService> _inputBlock;
    Ref<ICameraProvider> _cameras;
    // May become empty before the manager is gone, so hiding checks it first.
    Handle<SpotlightOverlayView> _view;
    // Kept after hiding. HideAsync() takes the fade-out from here, and AddTarget() the way to
    // lift.
    SpotlightOptions _options;
    // In the order of lifting, and taken back from the end.
    std::vector<PromotedElement> _promoted;
    bool _isActive = false;
    int _activation = 0;  // counts shows and hides: one that ends late must not hide a newer spotlight, or cut its fade
};

struct SpotlightSystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core
