/*
 * Shows developers the living scopes in a cheats tab: one sub-tab draws the tree of scopes, and
 * each named scope that offers something gets its own. Events from the tree and the cheats
 * registry just set a flag; a frame callback reads it and rebuilds the content. The chosen sub-tab
 * is remembered by name, because the list is made anew with each build.
 */
#include "Kavo/Core/Scopes/Cheats/ScopesCheatsTabHandler.h"

#include "Engine/Assets/Template.h"
#include "Engine/UI/Shape.h"

namespace Kavo::Core {

static constexpr auto StructureSubTabId = "Structure";

struct GroupLook {
    // Sort key for ShowStructure: widgets (0) come before popups (1), nav buttons (2) and the rest
    // (3).
    int Place;  // among its siblings
    const char* Colour;
};

static GroupLook LookOf(ScopeGroup group) {
    switch (group) {
        case ScopeGroup::Widget:
            return {0, "#4CD97B"};
        case ScopeGroup::Popup:
            return {1, "#FFC857"};
        case ScopeGroup::NavButton:
            return {2, "#C79BFF"};
        default:
            return {3, "#8FD0FF"};
    }
}

static GroupLook LookOf(const ScopeNode& node) {
    return LookOf(node.MainTag() ? node.MainTag()->Group : ScopeGroup::General);
}

// Draws one panel for the node, then calls itself with that panel as the parent, so the nesting of
// panels mirrors the tree. The node's main group gives the colour of border and title; each
// additional tag is indented and takes the colour of its own group.
static void ShowStructure(SceneObject& parent, const ScopeNode& node) {
    const auto panel = Instantiate(Assets::Load<Template<Shape>>("Styles/Cheats/ScopeNode"), &parent);
    const auto colour = Colour::Parse(LookOf(node).Colour);
    panel->BorderColour = colour.WithAlpha(0.5f);
    const auto write = [&panel](const std::string& text, Colour ink) {
        CheatElements::AddNote(panel->Owner(), text)->Colour = ink;
    };
    write(node.MainTag() ? node.MainTag()->Name : "(no main tag)", colour);
    for (const auto& tag : node.AdditionalTags()) {
        write("    " + tag.Name, Colour::Parse(LookOf(tag.Group).Colour).WithAlpha(0.6f));
    }
    // A copy, since sorting must not reorder the node's own children. The sort is stable: siblings
    // of one group keep the order in which they joined the tree.
    auto children = node.Children();
    std::ranges::stable_sort(children, {}, [](const auto& child) { return LookOf(*child).Place; });
    for (const auto& child : children) {
        ShowStructure(panel->Owner(), *child);
    }
}

// Rebuilds the tab once a frame at most, and only while it is seen: scopes come and go many at once, also behind a
// hidden panel.
void ScopesCheatsTabHandler::Activate(SceneObject& content) {
    // Takes whatever arguments an event passes and drops them, so one handler fits the tree's
    // events, which carry a node, and Changed, which carries nothing.
    const auto change = [](ScopesCheatsTabHandler* self, auto&&...) { self->_hasChanged = true; };
    _changes.push_back(_tree->ScopeRegistered().Subscribe(this, change));
    _changes.push_back(_tree->ScopeRemoved().Subscribe(this, change));
    _changes.push_back(_cheats->Changed.Subscribe(this, change));
    BaseCheatsTabHandler::Activate(content);
    _changes.push_back(Root()->Add<WhileSeen>()->Frame.Subscribe(this, [](ScopesCheatsTabHandler* self) {
        // The flag is cleared before Rebuild(), so a change that arrives during the rebuild is
        // kept for the next frame.
        if (std::exchange(self->_hasChanged, false)) {
            self->Rebuild();
        }
    }));
}

void ScopesCheatsTabHandler::Deactivate() {
    _changes.clear();
    BaseCheatsTabHandler::Deactivate();
}

void ScopesCheatsTabHandler::BuildContent() {
    const auto cheats = _cheats->Named();
    const auto selected =
        std::ranges::find(cheats, _selectedSubTabId, &std::pair<std::string, Ref<ScopeCheatsHandler>>::first);
    const auto subTabs = CheatElements::AddTabs(*Root());
    const auto addSubTab = [&](const std::string& id, bool isSelected) {
        CheatElements::AddTab(*subTabs, id, isSelected, [this, id] {
            _selectedSubTabId = id;
            // Leaves the rebuild to the frame callback rather than replacing the tabs from within
            // a tab's own callback.
            _hasChanged = true;
        });
    };
    addSubTab(StructureSubTabId, selected == cheats.end());
    for (const auto& entry : cheats) {
        addSubTab(entry.first, selected != cheats.end() && &entry == &*selected);
    }
    // The chosen scope may have ended since the last build. Storing the fallback keeps the view on
    // the structure even if a scope of that name comes back.
    if (selected == cheats.end()) {
        _selectedSubTabId = StructureSubTabId;
        ShowStructure(*Root(), *_tree->Root());
    } else {
        ShowCheats(*selected->second);
    }
}

// Buttons hold their actions weakly: the scope that offers an action may end while its button is still there.
void ScopesCheatsTabHandler::ShowCheats(const ScopeCheatsHandler& cheats) {
    for (const auto& action : cheats.Actions()) {
        // An action without a callback serves as a heading for the actions added after it.
        if (action->Callback) {
            AddButton(action->Name, [weak = Weak<const CheatAction>(action)] {
                // The locked reference keeps the action alive while its callback runs, even if the
                // callback ends the scope that offered it.
                if (const auto held = weak.lock()) {
                    held->Callback();
                }
            });
        } else {
            AddSectionHeader(action->Name);
        }
    }
    for (const auto& info : cheats.Infos()) {
        AddInfoRow(info->Label, info->Value);
    }
}

}  // namespace Kavo::Core
