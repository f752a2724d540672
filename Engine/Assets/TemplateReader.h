#pragma once

#include <array>
#include <deque>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "Engine/Assets/TemplateTree.h"

namespace Engine {

// Makes a TemplateTree of its files. An object is written in layers: what it builds on, then what the files that use it
// add. The rank of a layer tells whose value counts, also where an outer object sets it for one below.
class TemplateReader {
public:
    static Ref<const TemplateTree> Read(const std::string& name, const JsonValue& json);

private:
    // Where something is written, for errors.
    struct Place {
        const Place* Parent;  // of a file: the place that uses it
        std::string Name;
        bool IsFile = false;
    };
    struct Layer {
        const boost::json::object* Members;
        const Place* Where;
        int Rank;
    };
    struct Value {
        JsonValue Json;
        const Place* Where;
        int Rank;
    };
    struct Part {
        const ComponentType* Type;
        OrderedMap<const Described::Member*, Value> Values;
        bool IsEnabled = true;
    };
    // One axis of a rectangle, as it is written: distances from two sides, a size, an offset from the centre.
    struct Axis {
        std::optional<float> Low;
        std::optional<float> High;
        std::optional<float> Size;
        std::optional<float> Offset;

        void Merge(const Axis& over);
        void Solve(float pivot, float& anchorMin, float& anchorMax, float& position, float& sizeDelta) const;
    };
    struct Node {
        TemplateTree::Item Item;
        const Place* Where;
        Axis X;
        Axis Y;
        std::vector<Part> Parts;
        std::vector<Node> Children;
        bool IsView = false;
        std::size_t Size = 1;  // objects, with all below
        std::size_t Index = 0;
        std::size_t FirstPart = 0;
    };
    // The fields of the view that an object stands in, by name.
    struct View {
        std::unordered_map<std::string_view, const SceneField*> Fields;
        OrderedSet<std::string> LeftEmpty;
    };

    TemplateReader() = default;

    const Place* At(const Place* parent, std::string_view name);
    static AssetError ErrorAt(const Place* where, const std::string& problem);
    [[noreturn]] static void Fail(const Place* where, const std::string& problem) { throw ErrorAt(where, problem); }
    // Reports a problem, after which the template goes on without what is asked for in that place.
    static void Miss(const Place* where, const std::string& problem) {
        Assets::Detail::Substitutions::Add(ErrorAt(where, problem));
    }

    Node ReadNode(std::string_view name, std::vector<Layer> layers, const Place* where, View& view, int sceneLayer);
    static void AddNamesBelow(const Node& node, std::vector<std::string>& names);
    static bool IsBare(const std::vector<Layer>& layers);
    void AddBases(std::vector<Layer>& layers);
    // Null if there is no such template.
    const Layer* AddBase(std::vector<Layer>& layers, std::string key, const Place* user);
    void AddLook(std::vector<Layer>& layers, const ComponentType& type, const Place* where);
    bool ReadPlacement(Node& node, std::string_view key, const JsonValue& json, const Place* where);
    void ReadRect(Node& node, const JsonValue& json, const Place* where);
    void ReadComponent(Node& node, std::string_view name, const JsonValue& json, const Layer& layer);
    static void AddChild(Node& node, const Node& child, std::size_t count);
    void ReadChildren(Node& node, const std::vector<Layer>& layers, View& view);
    void AddMissing(Node& node, View& view);

    static const Node* FindBelow(const Node& node, std::string_view name);
    // "Timer/Text": the second below the first, also inside another view. Null if there is none.
    static const Node* FindAt(const Node& node, std::string_view path);
    static void FindAllBelow(const Node& node, std::string_view name, std::vector<const Node*>& found);
    // Returns the component of that type, which is added if the object has none.
    static Part& AddPart(Node& node, const ComponentType& type);
    // Null if no component of the object can stand in the field.
    const Part* FindPart(const Node& node, const SceneField& field, const Part* besides = nullptr);
    static void Put(Part& part, const Described::Member& member, Value value);
    static bool PutHere(Node& node, std::string_view name, const Value& value);
    static bool PutBelow(Node& node, std::string_view name, const Value& value);

    static void Localize(Node& node);
    void Number(Node& node);
    void Write(const Node& node, std::size_t parent);
    void WriteValues(const Node& node, const Part& from, TemplateTree::Part& to);
    static void SetValue(const Described::Member& member, void* component, const JsonValue& json);
    void WriteLinks(const Node& node, const Part& part, std::size_t index, const Described::Member& member,
                    const SceneField& field);
    static std::size_t IndexOf(const Node& node, const Part& part);

    std::deque<Place> _places;
    std::vector<Ref<const JsonValue>> _files;  // into which the layers point
    std::unordered_map<const ComponentType*, Ref<Component>> _samples;
    int _lowestRank = 0;
    std::size_t _items = 0;
    std::size_t _parts = 0;
    Ref<TemplateTree> _tree = std::make_shared<TemplateTree>();
};

}  // namespace Engine
