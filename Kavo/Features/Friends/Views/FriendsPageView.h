#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/UI/TextInput.h"
#include "Kavo/Core/UI/Buttons/SeeMoreButtonView.h"
#include "Kavo/Core/UI/IView.h"
#include "Kavo/Core/UI/Layout/SeparatorTitledView.h"
#include "Kavo/Core/UI/Tooltips/RichTextLinkHandler.h"
#include "Kavo/Features/Friends/Views/FriendItemView.h"
#include "Kavo/Features/Friends/Views/FriendsLayoutScaleAnimator.h"

namespace Kavo::Features::Friends {

// A button that grows into a line for the player's text.
class SearchPanelView : public Component {
public:
    // Raised with the tap, before the panel grows or shrinks.
    Event<> Expanded;
    Event<> Collapsed;
    // Raised with each change of the text; closing the panel empties it.
    Event<std::string>& QueryChanged() { return _input->Changed; }
    const std::string& Query() const { return _input->Text(); }

    void OnCreated() override;

private:
    void OnOpen();
    void OnClose();
    Task<> ExpandAsync(CancellationToken token);
    Task<> CollapseAsync(CancellationToken token);
    Task<> PlayAsync(float width, float contentAlpha, CancellationToken token);

    Handle<RectTransform> _bar;
    Handle<CanvasGroup> _expandedGroup;
    Handle<Button> _openButton;
    Handle<Button> _closeButton;
    Handle<TextInput> _input;
    float _expandedWidth = 770;
    float _collapsedWidth = 0;
    Tween _animation;
    std::vector<Subscription> _clicks;

    BOOST_DESCRIBE_CLASS(SearchPanelView, (Component), (), (),
                         (_bar, _expandedGroup, _openButton, _closeButton, _input, _expandedWidth))
};

// A text that stands in place of players. It may have links.
class EmptyStateView : public Component {
public:
    template <class... TArgs>
    void SetText(const char* key, const TArgs&... arguments) {
        _text->Bind("Friends", key, arguments...);
    }
    Event<std::string>& LinkClicked() { return _links->LinkClicked; }

private:
    Handle<LocalizedLabel> _text;
    Handle<RichTextLinkHandler> _links;

    BOOST_DESCRIBE_CLASS(EmptyStateView, (Component), (), (), (_text, _links))
};

class IFriendsPageView : public virtual IView {
public:
    // Raised by the button, and by links in the texts.
    virtual Event<>& InviteClicked() = 0;
    virtual Handle<SearchPanelView> SearchPanel() const = 0;
    // Room for the open search panel.
    virtual Handle<FriendsLayoutScaleAnimator> SearchSpacer() const = 0;
    virtual Handle<EmptyStateView> FriendsEmptyState() const = 0;
    virtual Handle<EmptyStateView> SuggestionsEmptyState() const = 0;
    virtual Handle<EmptyStateView> SearchEmptyState() const = 0;

    // The Add… methods add something at the end of the list.
    virtual Handle<SeparatorTitledView> AddSeparator(const char* titleKey) = 0;
    // The content of the new row is hidden.
    virtual Handle<FriendItemView> AddItem() = 0;
    virtual Handle<SeeMoreButtonView> AddSeeMoreButton() = 0;
    // Keeps taps from the list for a moment, because its rows move.
    virtual void CoverList() = 0;
};

class FriendsPageView : public Component, public IFriendsPageView {
public:
    Event<>& InviteClicked() override { return _inviteClicked; }
    Handle<SearchPanelView> SearchPanel() const override { return _searchPanel; }
    Handle<FriendsLayoutScaleAnimator> SearchSpacer() const override {
        return FriendsLayoutScaleAnimator::Of(*_searchSpacer);
    }
    Handle<EmptyStateView> FriendsEmptyState() const override { return _friendsEmptyState; }
    Handle<EmptyStateView> SuggestionsEmptyState() const override { return _suggestionsEmptyState; }
    Handle<EmptyStateView> SearchEmptyState() const override { return _searchEmptyState; }
    Handle<SeparatorTitledView> AddSeparator(const char* titleKey) override;
    Handle<FriendItemView> AddItem() override;
    Handle<SeeMoreButtonView> AddSeeMoreButton() override;
    void CoverList() override;

    void OnCreated() override;

private:
    void OnInvite() { _inviteClicked.Raise(); }

    Handle<SceneObject> _itemsContainer;
    Template<FriendItemView> _itemTemplate;
    Template<SeparatorTitledView> _separatorTemplate;
    Template<SeeMoreButtonView> _seeMoreTemplate;
    Handle<EmptyStateView> _friendsEmptyState;
    Handle<EmptyStateView> _suggestionsEmptyState;
    Handle<EmptyStateView> _searchEmptyState;
    Handle<SearchPanelView> _searchPanel;
    Handle<LayoutElement> _searchSpacer;
    Handle<Button> _inviteButton;
    Event<> _inviteClicked;
    std::vector<Subscription> _clicks;

    BOOST_DESCRIBE_CLASS(FriendsPageView, (Component), (), (),
                         (_itemsContainer, _itemTemplate, _separatorTemplate, _seeMoreTemplate, _friendsEmptyState,
                          _suggestionsEmptyState, _searchEmptyState, _searchPanel, _searchSpacer, _inviteButton))
};

}  // namespace Kavo::Features::Friends
