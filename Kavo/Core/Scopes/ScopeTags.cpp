/*
 * Gives scopes their names for developers. The tag functions just queue callbacks on the builder;
 * the tags reach the scope's node once the scope is built, in the order the callbacks run.
 */
#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Core {

void RegisterMainScopeTag(ContainerBuilder& builder, std::string name, ScopeGroup group) {
    builder.OnBuilt(
        [tag = ScopeTag{std::move(name), group}](Resolver& scope) { scope.Resolve<ScopeNode>()->SetMainTag(tag); });
}

void RegisterScopeTag(ContainerBuilder& builder, std::string name, ScopeGroup group) {
    builder.OnBuilt(
        [tag = ScopeTag{std::move(name), group}](Resolver& scope) { scope.Resolve<ScopeNode>()->AddTag(tag); });
}

void RegisterDefaultMainScopeTag(ContainerBuilder& builder, std::string name) {
    builder.OnBuilt([tag = ScopeTag{std::move(name)}](Resolver& scope) {
        auto node = scope.TryResolve<ScopeNode>();
        // Looks at the main tag as it stands when this callback runs; a main tag set afterwards
        // still replaces the default.
        if (node && !node->MainTag()) {
            node->SetMainTag(tag);
        }
    });
}

void RegisterScopeArgumentTag(ContainerBuilder& builder, const std::string& name, const std::string& argument) {
    constexpr std::size_t longest = 80;
    auto start = Text::Utf16Prefix(argument, longest);
    RegisterScopeTag(builder, name + ": " + start + (start == argument ? "" : "…"));
}

std::string NameFromControllerType(std::string_view typeName) {
    // The longest ending comes first and the loop stops at the first match: tried first,
    // "Controller" would turn LobbyScopeController into lobby_scope. A type called just
    // "Controller" keeps its name, as nothing else would be left.
    for (std::string_view ending : {"ScopedController", "ScopeController", "Controller"}) {
        if (typeName.ends_with(ending) && (typeName != ending || ending != "Controller")) {
            typeName.remove_suffix(ending.size());
            break;
        }
    }
    return Text::SnakeCase(typeName);
}

}  // namespace Kavo::Core
