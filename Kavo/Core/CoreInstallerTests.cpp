/*
 * Checks the container that CoreInstaller sets up: that the segment seed is known right after the
 * build, even after a restart or without usable storage, and which services the scopes share. The
 * last test covers PromoteFromIoC(), which offers an object of one container in another. Each test
 * disposes its containers itself, child scopes before their parent.
 */
#include "Kavo/Core/CoreInstaller.h"

#include <gtest/gtest.h>

#include "Base/EventBus.h"
#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/DataProvider/IDataProvider.h"
#include "Kavo/Core/Settings/IUserSegmentSeed.h"
#include "Kavo/Core/Utility/PromoteFromIoC.h"
#include "Libraries/Weavel/ContainerBuilder.h"

namespace Kavo::Core {

TEST(CoreInstallerTests, ThePlayersSegmentIsKnownFromTheStart) {
    const TestGame game;
    const auto build = [] {
        ContainerBuilder builder;
        builder.Install<CoreInstaller>();
        return builder.Build();
    };
    auto first = build();
    // Overwrites the seed drawn by the first build; the second container has to read 42 back from
    // the store.
    first->Resolve<IDataProvider>()->Set("UserSegmentSeed", 42);
    first->Dispose();
    auto second = build();
    EXPECT_EQ(second->Resolve<IUserSegmentSeed>()->KnownValue(), 42);
    second->Dispose();

    std::filesystem::remove_all(game.Data.Path / "Data");
    // With a file where the folder belongs, the store can't work, so the seed stays 0 and one
    // error is reported.
    Files::Write(game.Data.Path / "Data", "a file in place of the folder");
    auto without = build();
    EXPECT_EQ(without->Resolve<IUserSegmentSeed>()->KnownValue(), 0);
    EXPECT_EQ(TestGame::TakeErrors().size(), 1u);
    without->Dispose();
}

TEST(CoreInstallerTests, EachScopeHasALoaderOfItsOwn) {
    const TestGame game;
    ContainerBuilder builder;
    builder.Install<CoreInstaller>();
    auto app = builder.Build();
    auto lobby = app->CreateScope([](ContainerBuilder&) {});
    auto popup = app->CreateScope([](ContainerBuilder&) {});
    EXPECT_EQ(lobby->Resolve<IAssetLoader>(), lobby->Resolve<IAssetLoader>());
    EXPECT_NE(lobby->Resolve<IAssetLoader>(), popup->Resolve<IAssetLoader>());
    EXPECT_EQ(lobby->Resolve<IEventBus>(), popup->Resolve<IEventBus>());
    popup->Dispose();
    lobby->Dispose();
    app->Dispose();
}

TEST(PromoteFromIoCTests, ALibraryKeepsWhatItLends) {
    struct Session : Object {
        void Dispose() override { IsDisposed = true; }
        bool IsDisposed = false;
    };
    Weavel::ContainerBuilder libraryBuilder;
    libraryBuilder.Register<Session>([](Veltrano::IoC::IContainer&) { return Make<Session>(); });
    auto library = libraryBuilder.Build();

    ContainerBuilder builder;
    builder.RegisterInstance(library).Keyed("UserService");
    PromoteFromIoC<Session>(builder, "UserService");
    // Nothing is registered under this key. Build() still succeeds, and only resolving the type
    // throws.
    PromoteFromIoC<IEventBus>(builder, "EventStream");
    auto app = builder.Build();
    auto session = app->Resolve<Session>();
    EXPECT_EQ(session, library->Resolve<Session>());
    EXPECT_THROW(app->Resolve<IEventBus>(), ResolveError);
    app->Dispose();
    // The session belongs to the library, so ending the app must not dispose it.
    EXPECT_FALSE(session->IsDisposed);
    library->Dispose();
    EXPECT_TRUE(session->IsDisposed);
}

}  // namespace Kavo::Core
