#pragma once

namespace Kavo::Core {

enum class ScopeGroup : std::int32_t { General, Widget, Popup, NavButton };
BOOST_DESCRIBE_ENUM(ScopeGroup, General, Widget, Popup, NavButton)

struct ScopeTag {
    std::string Name;
    ScopeGroup Group = ScopeGroup::General;
};

// A lifetime scope as developers see it: a place in the tree, and tags that name it. It stands in the tree from before
// its scope is built until that is disposed.
class ScopeNode final : public Object {
public:
    explicit ScopeNode(Ref<ScopeNode> parent = nullptr);

    // Counts up while the program runs, also over restarts; the first is 1.
    int Id() const { return _id; }
    Ref<ScopeNode> Parent() const { return _parent.lock(); }
    const std::vector<Ref<ScopeNode>>& Children() const { return _children; }
    void RemoveChild(const ScopeNode& child);

    const std::optional<ScopeTag>& MainTag() const { return _mainTag; }
    void SetMainTag(ScopeTag tag) { _mainTag = std::move(tag); }
    const std::vector<ScopeTag>& AdditionalTags() const { return _additionalTags; }
    void AddTag(ScopeTag tag) { _additionalTags.push_back(std::move(tag)); }
    // The main tag's name, else the first other one's, else one made of the id.
    std::string Name() const;
    // The names from the root down, joined by " / ".
    std::string Path() const;

    void Created() override;

private:
    int _id;
    Weak<ScopeNode> _parent;
    std::vector<Ref<ScopeNode>> _children;
    std::optional<ScopeTag> _mainTag;
    std::vector<ScopeTag> _additionalTags;
};

}  // namespace Kavo::Core
