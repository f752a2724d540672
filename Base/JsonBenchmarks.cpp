/*
 * Times reading and writing described structs as JSON, with Boost.JSON parsing and serializing the
 * same content as the yardstick. Every function is a template over the struct and builds its input
 * from a default-constructed one, so the member initialisers below are the test data and changing
 * them changes the figures. The input is prepared ahead of the timed loop, and only the one call
 * inside it is measured.
 */
#include <benchmark/benchmark.h>

#include "Base/Json.h"

// A struct of a hundred members, beside what Boost.JSON itself needs for the same text.
namespace Base {
namespace {

// Description is empty, and the wire dialect leaves an empty optional out, so the text holds nine
// of the ten members and reading also covers an absent one.
struct Ten {
    int Level = 12;
    std::int64_t UserId = 123456789012;
    bool IsLocked = true;
    std::string DisplayName = "Somebody of that name";
    double Probability = 0.3125;
    std::optional<int> RewardAmount = 5;
    std::string SkinName = "golden";
    int CardsCount = 4;
    std::optional<std::string> Description;
    UtcTime ExpiresAt;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Ten, (),
                      (Level, UserId, IsLocked, DisplayName, Probability, RewardAmount, SkinName, CardsCount,
                       Description, ExpiresAt))

struct Hundred {
    int A0 = 0, A1 = 1, A2 = 2, A3 = 3, A4 = 4, A5 = 5, A6 = 6, A7 = 7, A8 = 8, A9 = 9;
    std::int64_t B0 = 100, B1 = 101, B2 = 102, B3 = 103, B4 = 104, B5 = 105, B6 = 106, B7 = 107, B8 = 108, B9 = 109;
    // C5 has 29 characters, too many for the in-place buffer of the common std::string
    // implementations, so it costs an allocation where "text" does not.
    std::string C0 = "text", C1 = "text", C2 = "text", C3 = "text", C4 = "text", C5 = "a longer text than the others",
                C6 = "text", C7 = "text", C8 = "text", C9 = "text";
    double D0 = 0.5, D1 = 1.25, D2 = 2.75, D3 = 3.5, D4 = 4.1, D5 = 5.2, D6 = 6.3, D7 = 7.4, D8 = 8.5, D9 = 9.6;
    bool E0 = true, E1 = false, E2 = true, E3 = false, E4 = true, E5 = true, E6 = true, E7 = true, E8 = true, E9 = true;
};
BOOST_DESCRIBE_STRUCT(Hundred, (),
                      (A0, A1, A2, A3, A4, A5, A6, A7, A8, A9, B0, B1, B2, B3, B4, B5, B6, B7, B8, B9, C0, C1, C2, C3,
                       C4, C5, C6, C7, C8, C9, D0, D1, D2, D3, D4, D5, D6, D7, D8, D9, E0, E1, E2, E3, E4, E5, E6, E7,
                       E8, E9))

struct More : Hundred {
    int F0 = 0, F1 = 1, F2 = 2, F3 = 3, F4 = 4, F5 = 5, F6 = 6, F7 = 7, F8 = 8, F9 = 9;
    std::string G0 = "text", G1 = "text", G2 = "text", G3 = "text", G4 = "text", G5 = "text", G6 = "text", G7 = "text",
                G8 = "text", G9 = "text";
    std::optional<int> H0 = 1, H1 = 1, H2 = 1, H3 = 1, H4 = 1, H5 = 1, H6 = 1, H7 = 1, H8 = 1, H9 = 1;
    int I0 = 0, I1 = 1, I2 = 2, I3 = 3, I4 = 4, I5 = 5, I6 = 6, I7 = 7, I8 = 8, I9 = 9;
    float J0 = 0, J1 = 1, J2 = 2, J3 = 3, J4 = 4, J5 = 5, J6 = 6, J7 = 7, J8 = 8, J9 = 9;
};
// Naming Hundred as base brings its fifty members into the JSON, ahead of the fifty listed here.
// There are no JsonRules, so all of them are in the stored dialect.
BOOST_DESCRIBE_STRUCT(More, (Hundred),
                      (F0, F1, F2, F3, F4, F5, F6, F7, F8, F9, G0, G1, G2, G3, G4, G5, G6, G7, G8, G9, H0, H1, H2, H3,
                       H4, H5, H6, H7, H8, H9, I0, I1, I2, I3, I4, I5, I6, I7, I8, I9, J0, J1, J2, J3, J4, J5, J6, J7,
                       J8, J9))

template <class T>
void ReadStruct(benchmark::State& state) {
    auto text = Json::Write(T{});
    for (auto _ : state) {
        benchmark::DoNotOptimize(Json::Read<T>(text));
    }
}

template <class T>
void ParseWithBoost(benchmark::State& state) {
    // The same text that ReadStruct gets, so the two figures can be compared.
    auto text = Json::Write(T{});
    for (auto _ : state) {
        // Builds a whole document tree and frees it again, both within the measured time.
        benchmark::DoNotOptimize(boost::json::parse(text));
    }
}

template <class T>
void WriteStruct(benchmark::State& state) {
    T value;
    for (auto _ : state) {
        benchmark::DoNotOptimize(Json::Write(value));
    }
}

template <class T>
void SerializeWithBoost(benchmark::State& state) {
    // ToValue writes the struct and parses the result, so the tree holds just what WriteStruct
    // writes.
    auto value = Json::ToValue(T{});
    for (auto _ : state) {
        benchmark::DoNotOptimize(boost::json::serialize(value));
    }
}

BENCHMARK(ReadStruct<Ten>);
BENCHMARK(ParseWithBoost<Ten>);
BENCHMARK(WriteStruct<Ten>);
BENCHMARK(SerializeWithBoost<Ten>);
BENCHMARK(ReadStruct<More>);
BENCHMARK(ParseWithBoost<More>);
BENCHMARK(WriteStruct<More>);
BENCHMARK(SerializeWithBoost<More>);

}  // namespace
}  // namespace Base
