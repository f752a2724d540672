#pragma once

#include "Kavo/Core/Scopes/ScopeNode.h"

namespace Kavo::Core {

// For installers: these functions name the scope that is being built. The main tag set last wins.
void RegisterMainScopeTag(ContainerBuilder& builder, std::string name, ScopeGroup group = ScopeGroup::General);
void RegisterScopeTag(ContainerBuilder& builder, std::string name, ScopeGroup group = ScopeGroup::General);
// Counts only where no other main tag is set.
void RegisterDefaultMainScopeTag(ContainerBuilder& builder, std::string name);
// "name: argument", of which 80 characters show; for what a scope was made with, as Json::Write puts it.
void RegisterScopeArgumentTag(ContainerBuilder& builder, const std::string& name, const std::string& argument);

// LobbyScopeController: lobby; RateUsPopupController: rate_us_popup.
std::string NameFromControllerType(std::string_view typeName);

}  // namespace Kavo::Core
