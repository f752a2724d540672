/*
 * Keeps the keys of the completed tutorial steps in memory, where queries are answered without
 * reading the store, and keeps them in the "ftue" data provider between starts. Subscriptions held
 * as members let the set follow changes of the store from elsewhere.
 */
#pragma once

#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"

namespace Kavo::Features::Ftue {

class FtueProgressService final : public Object, public IFtueProgressService {
public:
    FtueProgressService(Ref<IDataProviderFactory> dataProviders, Ref<IKeyValueStorage> storage)
        : _dataProvider(dataProviders->GetDataProvider("ftue")), _storage(std::move(storage)) {}

    Event<>& ProgressUpdated() override { return _progressUpdated; }
    bool IsStepCompleted(std::string_view stepKey) const override { return _completedSteps.contains(stepKey); }
    void CompleteStep(const std::string& stepKey) override;
    void ResetStep(const std::string& stepKey) override;
    void ResetAll() override;

    void Created() override;
    void Dispose() override;

private:
    void Load();
    void Save();
    void OnReplaced(const std::string& partition);
    void OnDiscarded(const std::vector<std::string>& keys);

    Ref<IDataProvider> _dataProvider;
    Ref<IKeyValueStorage> _storage;
    // The transparent comparator lets IsStepCompleted search by string_view without building a
    // string. The set also drops duplicates and keeps the keys sorted.
    std::set<std::string, std::less<>> _completedSteps;
    Event<> _progressUpdated;
    Subscription _replaced;
    Subscription _discarded;
};

struct FtueSystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Ftue
