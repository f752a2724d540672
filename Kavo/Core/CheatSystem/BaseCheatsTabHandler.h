#pragma once

#include "Base/Reactive.h"

#include "Kavo/Core/CheatSystem/CheatElements.h"
#include "Kavo/Core/CheatSystem/CheatsTabRegistry.h"

namespace Kavo::Core {

// A tab of the developers' panel; register it with RegisterCheatsTab:
//
//     class RoomCheats final : public BaseCheatsTabHandler {
//         std::string TabId() const override { return "Room"; }
//         void BuildContent() override {
//             AddButton("Next room", [this] { _progress->ChangeRoom(_progress->CurrentRoomNumber() + 1); });
//         }
//     };
//
// Its elements live no longer than it does, so what they call may hold `this`. It is made with its scope, so take
// services as Lazy that must not be made so early.
class BaseCheatsTabHandler : public Object, public ICheatsTabHandler, public IInitializable {
public:
    explicit BaseCheatsTabHandler(Ref<ICheatsTabRegistry> registry) : _cheatsTabRegistry(std::move(registry)) {}

    void Initialize() override;
    void Dispose() override;
    void Activate(SceneObject& content) override;
    void Deactivate() override;

protected:
    virtual std::string TabId() const = 0;
    virtual int TabPriority() const { return 0; }
    // Whether the tab scrolls. If not, its elements share the height of the panel.
    virtual bool UseTabScrollView() const { return true; }
    virtual void BuildContent() = 0;

    // Builds the content anew if the tab is shown.
    void Rebuild();
    // The parent of the tab's elements; null unless the tab is shown.
    const Handle<SceneObject>& Root() const { return _root; }

    Handle<Label> AddSectionHeader(const std::string& text) { return CheatElements::AddSectionHeader(*_root, text); }
    Handle<Button> AddButton(const std::string& text, CheatElements::Action action) {
        return CheatElements::AddButton(*_root, text, std::move(action));
    }
    Handle<SceneObject> AddRow() { return CheatElements::AddRow(*_root); }
    // The row follows the value when that changes.
    Handle<Label> AddInfoRow(const std::string& label, const Ref<IReadonlyReactiveProperty<std::string>>& value);
    // Adds a value with a button that copies it to the clipboard.
    void AddCopyRow(const std::string& label, const std::string& value);

private:
    Ref<ICheatsTabRegistry> _cheatsTabRegistry;
    Subscription _tabRegistration;
    std::vector<Subscription> _infoSubscriptions;
    Handle<SceneObject> _root;
    Handle<SceneObject> _outermost;
};

// Makes the tab with the scope, and removes it with that. Scopes without a registry have no tabs. A tab that can't be
// made is reported, and the scope goes on without it.
template <std::derived_from<BaseCheatsTabHandler> THandler>
void RegisterCheatsTab(ContainerBuilder& builder) {
    builder.Register<THandler>(Lifetime::Singleton);
    builder.OnBuilt([](Resolver& scope) {
        if (scope.TryResolve<ICheatsTabRegistry>()) {
            RunReporting([&] { scope.Resolve<THandler>()->Initialize(); });
        }
    });
}

}  // namespace Kavo::Core
