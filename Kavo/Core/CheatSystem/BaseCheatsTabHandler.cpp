/*
 * Registers a tab with the panel, builds its elements under _root when it is activated, and
 * destroys them when it is deactivated. Activate() must come before anything is added, as the Add
 * methods dereference _root.
 */
#include "Kavo/Core/CheatSystem/BaseCheatsTabHandler.h"

#include "Engine/Host/Device.h"

namespace Kavo::Core {

void BaseCheatsTabHandler::Initialize() {
    _tabRegistration = _cheatsTabRegistry->RegisterCheatTab(TabId(), Self(this), TabPriority());
}

void BaseCheatsTabHandler::Dispose() {
    _infoSubscriptions.clear();
    _tabRegistration.Reset();
}

void BaseCheatsTabHandler::Activate(SceneObject& content) {
    if (UseTabScrollView()) {
        _root = CheatElements::AddScrollView(content);
        // _root is the content inside the scroll view here, so the view itself, added as the last
        // child, is kept for Deactivate() to destroy.
        _outermost = content.Children().back().get();
    } else {
        _root = CheatElements::AddColumn(content);
        _outermost = _root;
    }
    BuildContent();
}

void BaseCheatsTabHandler::Deactivate() {
    _infoSubscriptions.clear();
    Destroy(_outermost);
    _outermost = nullptr;
    _root = nullptr;
}

void BaseCheatsTabHandler::Rebuild() {
    if (!_root) {
        return;
    }
    // These write to labels that are about to be destroyed.
    _infoSubscriptions.clear();
    // Loops over a copy, as destroying a child may change the list.
    for (const auto& child : std::vector(_root->Children())) {
        Destroy(child.get());
    }
    BuildContent();
}

Handle<Label> BaseCheatsTabHandler::AddInfoRow(const std::string& label,
                                               const Ref<IReadonlyReactiveProperty<std::string>>& value) {
    auto text = CheatElements::AddValue(*_root, label, value->Value());
    _infoSubscriptions.push_back(
        value->Changed().Subscribe(text.Get(), [](Label* shown, const std::string& now) { shown->Text = now; }));
    return text;
}

void BaseCheatsTabHandler::AddCopyRow(const std::string& label, const std::string& value) {
    const auto row = AddRow();
    CheatElements::AddValue(*row, label, value);
    CheatElements::AddSmallButton(*row, "Copy", [value] { Device().Copy(value); });
}

}  // namespace Kavo::Core
