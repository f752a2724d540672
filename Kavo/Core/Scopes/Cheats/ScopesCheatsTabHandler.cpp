#include "Kavo/Core/Scopes/Cheats/ScopesCheatsTabHandler.h"

namespace Kavo::Core {

void ScopesCheatsTabHandler::Activate(SceneObject& content) {
    const auto rebuild = [](ScopesCheatsTabHandler* self, const Ref<ScopeNode>&) { self->Rebuild(); };
    _changes.push_back(_tree->ScopeRegistered().Subscribe(this, rebuild));
    _changes.push_back(_tree->ScopeRemoved().Subscribe(this, rebuild));
    BaseCheatsTabHandler::Activate(content);
}

void ScopesCheatsTabHandler::Deactivate() {
    _changes.clear();
    BaseCheatsTabHandler::Deactivate();
}

// Widgets first, then popups and the buttons beside the lobby.
static int PlaceOf(const Ref<ScopeNode>& node) {
    const auto& tag = node->MainTag();
    switch (tag ? tag->Group : ScopeGroup::General) {
        case ScopeGroup::Widget:
            return 0;
        case ScopeGroup::Popup:
            return 1;
        case ScopeGroup::NavButton:
            return 2;
        default:
            return 3;
    }
}

static void Describe(const ScopeNode& node, const std::string& indent, std::string& text) {
    text += indent + (node.MainTag() ? node.MainTag()->Name : "(no main tag)");
    for (const auto& tag : node.AdditionalTags()) {
        text += "  [" + tag.Name + "]";
    }
    text += "\n";
    auto children = node.Children();
    std::ranges::stable_sort(children, {}, &PlaceOf);
    for (const auto& child : children) {
        Describe(*child, indent + "        ", text);
    }
}

void ScopesCheatsTabHandler::BuildContent() {
    AddSectionHeader("Structure");
    std::string text;
    Describe(*_tree->Root(), "", text);
    CheatElements::AddLongText(*Root(), text);
}

}  // namespace Kavo::Core
