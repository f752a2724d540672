/*
 * Steps a game clock by hand and checks particle systems by how many particles live, how long the
 * whole lasts and where the corners of the drawn shapes lie. The fixture holds two systems, one on
 * an object below the other, for the functions that reach downwards; the other tests create their
 * own. Two of the tests repeat a run at 60 and at 4 frames a second with one expected result, so a
 * dependence on the frame length shows up.
 */
#include <gtest/gtest.h>

#include "Engine/Animation/Particles.h"
#include "Engine/Drawing/Painter.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {
namespace {

class ParticlesTest : public testing::Test {
protected:
    // Returns the corners of all that is drawn, from the middle of the object.
    static std::vector<Vector2> CornersOf(Particles& particles) {
        // The matrix puts the middle of the object at (500, 500), which is taken off each vertex
        // again, so a corner at (510, 500) comes back as (10, 0).
        Painter painter;
        painter.Begin(1000, 1000);
        particles.Draw(painter, {.ToScreen = Matrix4::Compose({500, 500, 0}, {}, {1, 1, 1})});
        std::vector<Vector2> corners;
        for (const auto& batch : painter.Batches()) {
            for (const auto& vertex : batch.Vertices) {
                corners.push_back(vertex.Position - Vector2(500, 500));
            }
        }
        return corners;
    }

    TestGame Game;
    Handle<SceneObject> Root = SceneObject::Create("Root");
    Handle<Particles> Sparks = Root->Add<Particles>();
    Handle<Particles> Smoke = SceneObject::Create("Smoke", Root.Get())->Add<Particles>();
};

TEST_F(ParticlesTest, LiveByTheClockAtAnyFrameRate) {
    struct Case {
        const char* Name;
        std::function<void(Particles&)> Set;
        std::size_t AfterHalf, AfterOne;
        double End;
    };
    // In the stream the 20th particle begins at 19 / 19.9 = 0.955 s and lives 0.525 s, which gives
    // the end at 1.48. The delayed case ends at 0.75 plus the default lifetime of 1, and the empty
    // one lasts as long as it emits.
    const Case cases[] = {
        {"burst", [](Particles& it) { it.Burst = 10, it.Lifetime = 0.75f, it.Duration = 0.1f; }, 10, 0, 0.75},
        {"stream", [](Particles& it) { it.Rate = 19.9f, it.Lifetime = 0.525f; }, 10, 10, 1.48},
        {"delayed", [](Particles& it) { it.Burst = 5, it.StartDelay = 0.75f, it.Duration = 0.5f; }, 0, 5, 1.75},
        {"capped", [](Particles& it) { it.Burst = 500, it.Maximum = 7, it.Lifetime = 2; }, 7, 7, 2},
        {"empty", [](Particles& it) { it.Duration = 0.5f; }, 0, 0, 0.5},
    };
    for (const auto& [name, set, afterHalf, afterOne, end] : cases) {
        for (int frames : {60, 4}) {
            auto sparks = SceneObject::Create(name)->Add<Particles>();
            set(*sparks);
            EXPECT_FALSE(sparks->IsAlive());
            sparks->Play();
            std::vector<std::size_t> counts;
            double lasted = 0;
            for (int frame = 1; sparks->IsAlive() && frame < frames * 3; ++frame) {
                Game.StepFrame(1.0 / frames);
                lasted = static_cast<double>(frame) / frames;
                if (frame == frames / 2 || frame == frames) {
                    counts.push_back(sparks->Count());
                }
            }
            // A burst that is over after 0.75 s never reaches the count at one second; the missing
            // entry becomes 0.
            counts.resize(2);
            EXPECT_EQ(counts[0], afterHalf) << name << frames;
            EXPECT_EQ(counts[1], afterOne) << name << frames;
            EXPECT_NEAR(lasted, end, 1.0 / frames) << name << frames;
        }
    }
}

TEST_F(ParticlesTest, FunctionsReachThoseBelow) {
    for (auto particles : {Sparks, Smoke}) {
        particles->Loop = true;
        particles->Rate = 10;
        particles->Lifetime = 0.5f;
    }
    Sparks->Play(false);
    EXPECT_FALSE(Smoke->IsEmitting());
    // Sparks emits already and isn't started again, yet the call still reaches Smoke.
    Sparks->Play();
    Game.Step(1);
    EXPECT_TRUE(Smoke->IsEmitting());
    Sparks->Stop(false);
    Game.Step(0.5);
    EXPECT_FALSE(Sparks->IsAlive(false));
    EXPECT_TRUE(Sparks->IsAlive());
    Sparks->Stop();
    EXPECT_TRUE(Smoke->IsAlive());
    Sparks->Clear();
    EXPECT_FALSE(Sparks->IsAlive());
    Smoke->Emit(3);
    EXPECT_EQ(Smoke->Count(), 3u);
    Root->SetActive(false);
    Root->SetActive(true);
    EXPECT_FALSE(Sparks->IsAlive());
}

TEST_F(ParticlesTest, DragSlowsThemDownAtAnyFrameRate) {
    for (int frames : {60, 4}) {
        auto sparks = SceneObject::Create("Sparks")->Add<Particles>();
        sparks->Burst = 1;
        sparks->Direction = 0;
        sparks->Speed = 100;
        sparks->Drag = 2;
        sparks->Play();
        const auto farthest = [&] {
            float x = 0;
            for (const auto& corner : CornersOf(*sparks)) {
                // Takes off half the size to get from the right corner to the middle of the
                // particle.
                x = std::max(x, corner.X - sparks->Size.To / 2);
            }
            return x;
        };
        for (int frame = 0; frame < frames / 2; ++frame) {
            Game.StepFrame(1.0 / frames);
        }
        // Speed 100 with drag 2 covers 100 / 2 * (1 - e^-1) = 31.6 in half a second, whatever the
        // frame length.
        EXPECT_NEAR(farthest(), 32, 2) << frames;
    }
}

TEST_F(ParticlesTest, OneSeedDrawsOnePicture) {
    auto shoot = [&] {
        auto sparks = SceneObject::Create("Sparks")->Add<Particles>();
        sparks->Seed = 7;
        sparks->Burst = 4;
        sparks->Speed = Json::Read<Spread>("[10, 90]");
        sparks->Play();
        Game.Step(0.3);
        return CornersOf(*sparks);
    };
    auto first = shoot();
    EXPECT_FALSE(first.empty());
    EXPECT_EQ(first, shoot());
}

}  // namespace
}  // namespace Engine
