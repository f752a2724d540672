#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Modules/ModulesStartController.h"

// What the cards need from subsystems that are not there yet, each behind the interface that it will have. When a
// subsystem comes, its part of this file goes.
namespace App {

class SilentModuleReporter final : public Object, public Bingo::Room::IModuleLoadTechAnalyticsReporter {
public:
    void ReportFailed(const std::string&, const std::exception_ptr&) override {}
};

struct CardsStandInsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace App
