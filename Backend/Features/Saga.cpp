/*
 * Tells the game which islands are on the player's map and what can be built on some of them. The
 * islands stand in a fixed table, and MakeSaga goes through it once, leaves out those that the
 * player's room doesn't open yet, and fills two lists: a short entry for each open island, and the
 * full details for the few that are wanted. Details stay JSON text until they are needed and are
 * parsed for each answer.
 */
#include "Backend/Feature.h"

// The islands that players build with the stars they win.
namespace Backend {

namespace {

// The views point into string literals, which live as long as the program. Text built at run time
// would need an owner elsewhere.
struct Scene {
    std::string_view Id;
    // The island is on the map from this room on.
    int FirstRoom;
    // The island's items and its final reward, as members of a JSON object.
    std::string_view Details;
};

// The order matters: it gives the islands their index and decides which two are the default.
// FirstRoom must not fall from one island to the next, or an island that opens later would push in
// before others and shift their indexes. Prerequisites name items of the same island. The prices
// of an island add up to what it costs in full: 7 for the first, then 20, 30 and 42.
constexpr Scene scenes[] = {
    {"SagaScene_001_IntroScene", 1, R"({
        "items": [
            {"itemId": "Step_1_Palm", "price": 1, "prerequisiteItems": []},
            {"itemId": "Step_1_Hut", "price": 2, "prerequisiteItems": ["Step_1_Palm"]},
            {"itemId": "Step_2_Parrot", "price": 1, "prerequisiteItems": ["Step_1_Palm"]},
            {"itemId": "Step_2_Boat", "price": 1, "prerequisiteItems": ["Step_1_Palm"]},
            {"itemId": "Step_3_Hammock", "price": 1, "prerequisiteItems": ["Step_1_Hut"]},
            {"itemId": "Step_3_Campfire", "price": 1, "prerequisiteItems": ["Step_1_Hut"]}
        ],
        "rewards": [{"skuId": 15430001, "skuData": {"amount": 5000}}]
    })"},
    {"SagaScene_002_CommunityResort", 1, R"({
        "items": [
            {"itemId": "Step_1_Pier", "price": 2, "prerequisiteItems": []},
            {"itemId": "Step_1_TreeHouse", "price": 3, "prerequisiteItems": []},
            {"itemId": "Step_1_Pool", "price": 3, "prerequisiteItems": []},
            {"itemId": "Step_2_Ladder", "price": 2, "prerequisiteItems": ["Step_1_TreeHouse"]},
            {"itemId": "Step_2_Parasol", "price": 2, "prerequisiteItems": ["Step_1_Pool"]},
            {"itemId": "Step_2_Bungalow", "price": 4, "prerequisiteItems": ["Step_1_Pier"]},
            {"itemId": "Step_3_Lanterns", "price": 4, "prerequisiteItems": ["Step_2_Ladder", "Step_2_Bungalow"]}
        ],
        "rewards": [{"skuId": 15430001, "skuData": {"amount": 7500}}, {"skuId": 15431012, "skuData": {"amount": 3}}]
    })"},
    {"SagaScene_100_A_TamboBeach", 1, R"({
        "items": [
            {"itemId": "Step_1_Tower", "price": 4, "prerequisiteItems": []},
            {"itemId": "Step_1_Bar", "price": 5, "prerequisiteItems": []},
            {"itemId": "Step_1_Boards", "price": 3, "prerequisiteItems": []},
            {"itemId": "Step_2_Surfer", "price": 4, "prerequisiteItems": ["Step_1_Boards"]},
            {"itemId": "Step_2_Net", "price": 4, "prerequisiteItems": ["Step_1_Bar"]},
            {"itemId": "Step_3_Castle", "price": 5, "prerequisiteItems": ["Step_2_Net"]},
            {"itemId": "Step_3_Dolphin", "price": 5, "prerequisiteItems": ["Step_2_Surfer"]}
        ],
        "rewards": [{"skuId": 15430001, "skuData": {"amount": 10000}}, {"skuId": 15431013, "skuData": {"amount": 3}}]
    })"},
    {"SagaScene_100_B_AmusementPark", 3, R"({
        "items": [
            {"itemId": "Step_1_Gate", "price": 4, "prerequisiteItems": []},
            {"itemId": "Step_2_Wheel", "price": 6, "prerequisiteItems": ["Step_1_Gate"]},
            {"itemId": "Step_3_IceCream", "price": 3, "prerequisiteItems": ["Step_2_Wheel"]},
            {"itemId": "Step_4_RollerCoaster_Base1", "price": 6, "prerequisiteItems": ["Step_2_Wheel"]},
            {"itemId": "Step_5_RollerCoaster_Base2", "price": 6, "prerequisiteItems": ["Step_4_RollerCoaster_Base1"]},
            {"itemId": "Step_6_RollerCoaster_Cars", "price": 6, "prerequisiteItems": ["Step_5_RollerCoaster_Base2"]},
            {"itemId": "Step_7_Balloon", "price": 5, "prerequisiteItems": ["Step_3_IceCream"]},
            {"itemId": "Step_8_Fireworks", "price": 6,
             "prerequisiteItems": ["Step_6_RollerCoaster_Cars", "Step_7_Balloon"]}
        ],
        "rewards": [{"skuId": 15430001, "skuData": {"amount": 15000}}, {"skuId": 15431014, "skuData": {"amount": 2}}]
    })"},
};

// The whole map, with the details of those islands alone that the game names: the player's current one and the next.
std::string MakeSaga(const EventCall& call) {
    boost::json::array map;
    boost::json::array detailed;
    const auto asked = call.Parameter<std::vector<std::string>>("sceneIds");
    for (const auto& scene : scenes) {
        // This comes before the look at the asked names, so a closed island gets no details even
        // if the game names it. In room 2 the map has three islands, from room 3 on all four.
        if (call.Room < scene.FirstRoom) {
            continue;
        }
        // The index counts from 1, as the size is read before the entry is added. The test below
        // needs the entry to be there already: at the second island the size is 2, so it still
        // belongs to the default.
        map.push_back({{"sceneId", scene.Id}, {"sceneIndex", map.size() + 1}});
        // If the game names no islands, it gets the details of the first two.
        if (asked.empty() ? map.size() <= 2 : std::ranges::find(asked, scene.Id) != asked.end()) {
            // The text must hold a JSON object, since the id is put into it as another member. So
            // the id is written just once in the table.
            auto details = Json::Parse(scene.Details);
            details.as_object()["sceneId"] = scene.Id;
            detailed.push_back(std::move(details));
        }
    }
    // Both members are there even when their lists are empty. Details come in the order of the
    // table, not in that of the request, and names that match no island are passed over.
    return Json::Write(JsonValue{{"map", std::move(map)}, {"scenes", std::move(detailed)}});
}

// The configuration is a function, not a text, because it depends on the player's room and on the
// islands asked for.
const Feature saga("saga", {{.Configuration = &MakeSaga}});

}  // namespace

}  // namespace Backend
