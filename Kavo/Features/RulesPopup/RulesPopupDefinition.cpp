/*
 * Derives changed copies of a rules definition and leaves the original untouched, so a shared
 * asset can be adapted for one popup.
 */
#include "Kavo/Features/RulesPopup/RulesPopupDefinition.h"

namespace Kavo::Features::RulesPopup {

COMPONENT(RulesPopupPageView);

RulesPopupDefinition RulesPopupDefinition::CreateWithPage(std::size_t pageIndex,
                                                          Template<RulesPopupPageView> page) const {
    auto copy = *this;
    // The index must refer to an existing page; at() throws std::out_of_range otherwise.
    copy.Pages.at(pageIndex) = std::move(page);
    return copy;
}

RulesPopupDefinition RulesPopupDefinition::CreateWithSinglePage(Template<RulesPopupPageView> page,
                                                                float showDurationSeconds) const {
    auto copy = *this;
    copy.Pages = {std::move(page)};
    // The override replaces the duration that the page itself carries.
    copy.ShowDurationOverrideSeconds = showDurationSeconds;
    return copy;
}

}  // namespace Kavo::Features::RulesPopup
