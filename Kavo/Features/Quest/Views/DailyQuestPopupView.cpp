/*
 * Holds just the COMPONENT entries for the popup and its bar.
 */
#include "Kavo/Features/Quest/Views/DailyQuestPopupView.h"

namespace Kavo::Features::Quest {

COMPONENT(DailyQuestPopupBarView);
COMPONENT(DailyQuestPopupView);

}  // namespace Kavo::Features::Quest
