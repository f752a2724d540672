/*
 * Links nodes into a tree and derives their names: parents own their children, children refer back
 * weakly, so no ownership cycle arises.
 */
#include "Kavo/Core/Scopes/ScopeNode.h"

namespace Kavo::Core {

static std::atomic<int> lastId = 0;

ScopeNode::ScopeNode(Ref<ScopeNode> parent) : _id(++lastId), _parent(parent) {}

// Joins the parent here and not in the constructor, because Self(this) needs an object that is
// already owned by a Ref.
void ScopeNode::Created() {
    if (auto parent = Parent()) {
        parent->_children.push_back(Self(this));
    }
}

void ScopeNode::RemoveChild(const ScopeNode& child) {
    std::erase_if(_children, [&](const auto& candidate) { return candidate.get() == &child; });
}

std::string ScopeNode::Name() const {
    if (_mainTag) {
        return _mainTag->Name;
    }
    return _additionalTags.empty() ? Text::Format("scope_{0}", _id) : _additionalTags.front().Name;
}

std::string ScopeNode::Path() const {
    auto parent = Parent();
    return parent ? parent->Path() + " / " + Name() : Name();
}

}  // namespace Kavo::Core
