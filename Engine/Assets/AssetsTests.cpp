/*
 * Writes small asset files into a test folder, opens Assets on it and checks what can be found,
 * loaded, shared and released. The fixture writes its files and opens the folder before a test
 * body runs; a test that writes further assets opens the folder again before it uses them. Loads
 * are started first, StepFrame then runs the frame in which they end, and their states are read
 * after that.
 */
#include "Engine/Assets/Assets.h"

#include <gmock/gmock.h>

#include <fstream>

#include "Base/Testing/TestFolder.h"
#include "Engine/Assets/Template.h"
#include "Engine/Drawing/Picture.h"
#include "Engine/Scene/SceneObject.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/Image.h"

namespace Engine {

using testing::ElementsAre;

// Prices.json leaves out Coins, so a loaded 100 shows that a missing member keeps its default,
// while Info.json sets 1.
struct Prices {
    int Coins = 100;
    std::vector<std::string> Skus;
};
BOOST_DESCRIBE_STRUCT(Prices, (), (Coins, Skus))

class AssetsTests : public testing::Test {
protected:
    AssetsTests() {
        Write("Settings/Prices.json", R"({ "Skus": ["a"] })");
        Write("Settings/Prices.2.json", "{}");
        Write("Settings/Broken.json", R"({ "Skus": ["a", {}] })");
        Write("Resources/Info.json", R"({ "Coins": 1 })");
        // These two differ only in their extension, which is allowed here: Open mustn't throw for
        // them, though it does for such a pair in Settings.
        Write("Streaming/Rounds/One.json", "shipped");
        Write("Streaming/Rounds/One.txt", "another");
        Assets::Open(_folder.Path);
    }

    void Write(const std::string& name, const std::string& text) const {
        auto path = _folder.Path / name;
        std::filesystem::create_directories(path.parent_path());
        // The stream is a temporary, so it is closed and the text is on disk when this statement
        // ends, before anything reads it.
        std::ofstream(path) << text;
    }

    template <class T>
    static TaskStatus StatusOf(const Task<T>& task) {
        return task.Status();
    }

    // Declared before the game, so the folder is made first and destroyed last.
    const TestFolder _folder;
    TestGame _game;
};

TEST_F(AssetsTests, KeysArePathsWithoutTheLastExtension) {
    EXPECT_TRUE(Assets::Contains("Settings/Prices"));
    EXPECT_TRUE(Assets::Contains("Assets/Settings/Prices.2"));
    EXPECT_FALSE(Assets::Contains("settings/Prices"));
    EXPECT_FALSE(Assets::Contains("Settings/Prices.json"));
    EXPECT_THAT(Assets::KeysWithPrefix("Settings/P"), ElementsAre("Settings/Prices", "Settings/Prices.2"));
    EXPECT_EQ(Resources::Load<Prices>("Info")->Coins, 1);

    Write("Pictures/Dot.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"/>)");
    Assets::Open(_folder.Path);
    EXPECT_TRUE(PictureStore::Shared().Find("Dot"));

    // Prices.svg and Prices.json would share the key "Settings/Prices". Open must refuse that and
    // still leave the earlier assets in place.
    Write("Settings/Prices.svg", "");
    EXPECT_THROW(Assets::Open(_folder.Path), AssetError);
    EXPECT_TRUE(Assets::Contains("Settings/Prices"));
}

TEST_F(AssetsTests, LoadingTakesAFrameAndSharesTheResult) {
    auto first = Assets::LoadAsync<Prices>("Settings/Prices");
    EXPECT_EQ(first.Status(), TaskStatus::Pending);
    _game.StepFrame();
    ASSERT_EQ(first.Status(), TaskStatus::Completed);
    auto handle = first.State()->Value.value();
    EXPECT_EQ(handle.Result->Coins, 100);
    EXPECT_THAT(handle.Result->Skus, ElementsAre("a"));
    // Prices has no comparison of its own, so this compares pointers: both spellings of the key
    // lead to one shared object.
    EXPECT_EQ(handle.Result, Assets::Load<Prices>("Assets/Settings/Prices"));
    handle.Release();
    // A second Release must do nothing.
    handle.Release();

    auto unknown = Assets::LoadAsync<Prices>("Settings/None");
    auto broken = Assets::LoadAsync<Prices>("Settings/Broken");
    CancellationSource source;
    auto cancelled = Assets::LoadAsync<Prices>("Settings/Prices", source.Token());
    // Cancelled before the frame, so the one StepFrame below settles all three tasks.
    source.Cancel();
    _game.StepFrame();
    EXPECT_TRUE(As<AssetError>(unknown.State()->Error()));
    const auto* error = As<AssetError>(broken.State()->Error());
    ASSERT_TRUE(error);
    // The second item of Skus is an object instead of a text, and the message must name the file
    // as well as that place.
    EXPECT_THAT(error->Message(), testing::AllOf(testing::HasSubstr("Broken.json"), testing::HasSubstr("Skus[1]")));
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
}

TEST_F(AssetsTests, WorkersReadAndDecodeWhatATemplateNames) {
    const auto dot = ToPng({1, 1, {1, 2, 3, 255}});
    Write("Pictures/Dot.png", dot);
    Write("Look.json", R"({ "Image": { "sprite": "Dot" } })");
    Write("Thing.json", R"({ "use": "Look" })");
    Assets::Open(_folder.Path);
    auto loading = Assets::LoadAsync<Template<Image>>("Thing");
    Workers::WaitUntilQuiet();
    // The workers have read everything by now, so the frame doesn't look at the files again.
    for (const char* file : {"Pictures/Dot.png", "Look.json", "Thing.json"}) {
        Write(file, "too late");
    }
    _game.StepFrame();
    // The width of 1 can only come from the first Dot.png, reached from Thing through Look.
    EXPECT_EQ(Instantiate(loading.State()->Value.value().Result, nullptr)->Sprite->Size().X, 1);
}

TEST_F(AssetsTests, NobodyKeepsWhatNobodyHolds) {
    // Weak references outlive the block below, and show whether anything but the test still holds
    // the assets.
    Weak<const void> template_;
    Weak<const void> settings;
    {
        auto held = Assets::Load<Template<>>("Settings/Prices.2");
        auto prices = Assets::Load<Prices>("Settings/Prices");
        template_ = held;
        settings = prices;
        EXPECT_EQ(prices, Assets::Load<Prices>("Settings/Prices"));
    }
    EXPECT_TRUE(template_.expired());
    EXPECT_TRUE(settings.expired());
    EXPECT_EQ(Assets::Load<Prices>("Settings/Prices")->Coins, 100);
}

TEST_F(AssetsTests, ShippedTextsAreFoundByTheirWholeNameOnly) {
    auto text = Assets::ReadShippedText("Rounds/One.json");
    // From Streaming this path leads to a file that exists, so the error isn't about a missing
    // file.
    auto outside = Assets::ReadShippedText("../Settings/Prices.json");
    _game.StepFrame();
    EXPECT_EQ(text.State()->Value, "shipped");
    EXPECT_TRUE(As<IoError>(outside.State()->Error()));
}

TEST_F(AssetsTests, ReleasingAnInstanceDestroysIt) {
    Assets::Add("Thing", "{}");
    auto parent = SceneObject::Create("Parent");
    auto made = Assets::InstantiateAsync("Thing", parent);
    auto root = Assets::InstantiateAsync("Thing");
    _game.StepFrame();
    auto instance = made.State()->Value.value();
    EXPECT_EQ(instance.Result->Parent(), parent.Get());
    EXPECT_EQ(root.State()->Value->Result->Parent(), nullptr);
    instance.Release();
    instance.Release();
    // The object is gone from its parent at once, with no frame in between.
    EXPECT_TRUE(parent->Children().empty());

    Destroy(parent);
    _game.StepFrame();
    // The handle still names the destroyed parent, so the copy has nowhere to go and its task is
    // cancelled.
    auto late = Assets::InstantiateAsync("Thing", parent);
    _game.StepFrame();
    EXPECT_EQ(late.Status(), TaskStatus::Cancelled);
}

}  // namespace Engine
