/*
 * Registers one factory object under both interfaces, so whoever injects either of them shares it.
 */
#include "Kavo/Core/DataProvider/DataProviderInstaller.h"

#include "Kavo/Core/DataProvider/DataProviderFactory.h"

namespace Kavo::Core {

void DataProviderInstaller::Install(ContainerBuilder& builder) {
    builder.Register<DataProviderFactory>(Lifetime::Singleton).As<IDataProviderFactory, IDataProvider>();
}

}  // namespace Kavo::Core
