/*
 * Checks the container's rules on lifetime, disposal, decoration and errors. Bell and Echo write
 * what happens to them to a shared journal, and two of the tests compare it entry by entry, so the
 * order of the steps counts. EchoModule wraps a sound twice, which makes the order of the
 * decorators visible in its text.
 */
#include "Libraries/Weavel/ContainerBuilder.h"

#include <gmock/gmock.h>

namespace Weavel {

using testing::ElementsAre;

namespace {

std::vector<std::string> journal;

class ISound {
public:
    virtual ~ISound() = default;
    virtual std::string Text() const = 0;
};

class Bell final : public Object, public ISound {
public:
    explicit Bell(std::string text) : _text(std::move(text)) { journal.push_back("new " + _text); }
    std::string Text() const override { return _text; }
    void Dispose() override {
        journal.push_back(_text + " disposed");
        // Thrown after the journal entry, so a test sees that one failed Dispose doesn't keep the
        // next object from its turn.
        throw IoError("stuck");
    }

private:
    std::string _text;
};

class Echo final : public Object, public ISound {
public:
    Echo(std::string way, Ref<ISound> inner) : _way(std::move(way)), _inner(std::move(inner)) {}
    std::string Text() const override { return _way + "(" + _inner->Text() + ")"; }
    // No test expects this entry, which shows that the container leaves decorators alone.
    void Dispose() override { journal.push_back("echo disposed"); }

private:
    std::string _way;
    Ref<ISound> _inner;
};

class EchoModule final : public IModule {
public:
    void Load(IContainerBuilder& builder) override {
        for (std::string way : {"near", "far"}) {
            builder.RegisterDecorator<ISound>(
                [way](IContainer&, Ref<ISound> inner) { return Make<Echo>(way, std::move(inner)); });
        }
    }
};

class ContainerTests : public testing::Test {
protected:
    // The journal is global and would otherwise carry entries over from the test before.
    ContainerTests() { journal.clear(); }

    static Ref<Bell> MakeBell(IContainer& container) { return Make<Bell>(*container.Resolve<std::string>()); }

    ContainerBuilder builder;
};

}  // namespace

TEST_F(ContainerTests, SingletonsAreMadeOnceAndDisposed) {
    builder.Register(std::make_shared<std::string>("old"));
    builder.Register(std::make_shared<std::string>("dong"));
    builder.Register(Make<Bell>("ding"));
    // MakeBell runs at the first Resolve<ISound>, by which time "dong" has replaced "old".
    builder.Register<ISound>(&MakeBell);
    EchoModule module;
    builder.RegisterModule(module);
    builder.RegisterBuildCallback([](IContainer& container) { journal.push_back(container.Resolve<Bell>()->Text()); });
    auto container = builder.Build();
    EXPECT_EQ(container->Resolve<ISound>()->Text(), "far(near(dong))");
    EXPECT_EQ(container->Resolve<ISound>(), container->Resolve<ISound>());

    EXPECT_THROW(container->Dispose(), AggregateError);
    container->Dispose();
    // "new ding" comes from registering and "ding" from the build callback. "new dong" appears
    // once although ISound is resolved three times, and the second Dispose adds nothing.
    EXPECT_THAT(journal, ElementsAre("new ding", "ding", "new dong", "ding disposed", "dong disposed"));
}

TEST_F(ContainerTests, TransientsBelongToWhoeverAsks) {
    builder.Register(std::make_shared<std::string>("dong"));
    builder.Register<ISound>(&MakeBell, Lifetime::Transient);
    EchoModule module;
    builder.RegisterModule(module);
    auto container = builder.Build();
    EXPECT_NE(container->Resolve<ISound>(), container->Resolve<ISound>());
    container->Dispose();
    // Two calls make two bells, as the transient lifetime passes through both decorators, and
    // Dispose touches neither.
    EXPECT_THAT(journal, ElementsAre("new dong", "new dong"));
}

TEST_F(ContainerTests, WhatIsMissingIsNamed) {
    builder.Register<ISound>(&MakeBell);
    builder.RegisterDecorator<Bell>([](IContainer&, Ref<Bell> inner) { return inner; });
    // The plus turns each lambda into a function pointer, so both have one type and fit in the
    // list. The first fails in Build, since ISound is registered but Bell isn't; the second fails
    // in Resolve.
    for (auto resolve : {+[](ContainerBuilder& own) { (void)own.Build(); },
                         +[](ContainerBuilder&) { (void)ContainerBuilder().Build()->Resolve<Bell>(); }}) {
        try {
            resolve(builder);
            FAIL();
        } catch (const InvalidOperationError& error) {
            // The ".*" covers the unnamed namespace, which compilers spell differently.
            EXPECT_THAT(error.Message(), testing::MatchesRegex("Cannot resolve instance of type: Weavel::.*Bell"));
        }
    }
}

}  // namespace Weavel
