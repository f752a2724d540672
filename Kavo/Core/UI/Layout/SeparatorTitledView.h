#pragma once

#include "Engine/Localization/LocalizedLabel.h"

namespace Kavo::Core {

// Parts a list, with a title for what follows.
class SeparatorTitledView : public Component {
public:
    void SetTitle(const Localization::Entry& title) { _title->Bind(title); }

private:
    Handle<LocalizedLabel> _title;

    BOOST_DESCRIBE_CLASS(SeparatorTitledView, (Component), (), (), (_title))
};

}  // namespace Kavo::Core
