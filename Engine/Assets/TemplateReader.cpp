/*
 * Turns the JSON of a template into the flat lists of objects, components and links of a
 * TemplateTree. ReadNode first builds a tree of Nodes: it gathers the layers that describe an
 * object, from its farthest base up, reads components and placement from them, goes on to the
 * children and adds what a view lacks. Values carry a rank, so Put can merge them in whatever
 * order they turn up. Localize, Number and Write then go over the complete tree. Places record
 * where things were written, and ErrorAt spells them out.
 */
#include "Engine/Assets/TemplateReader.h"

#include "Base/Text.h"
#include "Engine/Assets/KnownNames.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/Scene/Layers.h"

namespace Engine {

namespace {

using Object = boost::json::object;

// These components show nothing, so a missing one is added to the object that asks for it. All others get an object of
// their own.
constexpr std::string_view invisibleComponents[] = {"AudioSource",   "CanvasGroup",  "ClipPlayer",    "FitToContent",
                                                    "LayoutElement", "SortingGroup", "StateAnimator", "Timeline"};

// For the column of objects that a view needs and its template lacks.
constexpr float usualHeight = 120;
constexpr float usualSpacing = 24;
// Stands in for the height of an object that gives none, when AddMissing checks whether its column
// fits.
constexpr float screenHeight = 1920;

// A member whose extra has no Set is an ordinary value, not a link to an object. The extra of a
// Template is like that: it brings a SetDefault, which WriteValues looks up by itself.
const SceneField* FieldOf(const Described::Member& member) {
    const auto* field = static_cast<const SceneField*>(member.Extra());
    return field && field->Set ? field : nullptr;
}

// Whether this is a view's own field, which is filled in any case. The public fields of controls are filled only if
// there is something of their name.
bool IsViewField(const Described::Member& member) {
    return member.Name.starts_with('_') && FieldOf(member);
}

// Tells components from other keys: "Label" is one, "text" and "_timer" are not.
bool IsCapitalised(std::string_view key) {
    return !key.empty() && key[0] >= 'A' && key[0] <= 'Z';
}

// Spells a member as templates do: "Text" becomes "text", "_timer" stays. The name can't be empty,
// since substr(1) would throw.
std::string InTemplate(std::string_view name) {
    return Text::Lower(name.substr(0, 1)) + std::string(name.substr(1));
}

void AddNames(const ComponentType& type, std::vector<std::string>& names) {
    for (const auto& member : type.Members().Members) {
        names.push_back(InTemplate(member.Name));
    }
}

// Objects merge, all else replaces.
void Merge(JsonValue& value, const JsonValue& over) {
    if (value.is_object() && over.is_object()) {
        for (const auto& [key, member] : over.get_object()) {
            // For a key that `value` lacks, operator[] puts in a null, which the call then
            // replaces. So {"a": 1, "b": {"c": 2}} merged with {"b": {"d": 3}} keeps a and c and
            // gains d.
            Merge(value.get_object()[key], member);
        }
    } else {
        value = over;
    }
}

}  // namespace

Ref<const TemplateTree> TemplateReader::Read(const std::string& name, const JsonValue& json) {
    TemplateReader reader;
    const auto* file = &reader._places.emplace_back(Place{nullptr, name, true});
    if (!json.is_object()) {
        Fail(file, "A template is an object.");
    }
    View none;
    // Without a slash rfind gives npos, and npos + 1 is 0, so "Thing" stays whole while
    // "Popups/Shop" becomes "Shop".
    auto root = reader.ReadNode(name.substr(name.rfind('/') + 1), {{&json.get_object(), file, 0}}, file, none, 0);
    // The order matters. Localize can add components, which Number must count, and Write links to
    // objects it hasn't written yet, so their numbers must be settled before it starts.
    reader.Localize(root);
    reader.Number(root);
    reader.Write(root, 0);
    return reader._tree;
}

// Places are kept as plain pointers by layers, nodes and values, so _places must not move its
// items when it grows.
const TemplateReader::Place* TemplateReader::At(const Place* parent, std::string_view name) {
    return &_places.emplace_back(Place{parent, std::string(name)});
}

AssetError TemplateReader::ErrorAt(const Place* where, const std::string& problem) {
    std::string path;
    // Climbs to the nearest file, putting names in front. A "Label" on the child "Timer" gives
    // "children/Timer/Label: " after the file's name. The loop has no null check, so each chain
    // must end in a place with IsFile.
    for (; !where->IsFile; where = where->Parent) {
        path.insert(0, where->Name + (path.empty() ? ": " : "/"));
    }
    auto file = Assets::FileOf(where->Name);
    return AssetError((file.empty() ? where->Name : file.string()) + ": " + path + problem);
}

// `layers` go from weakest to strongest, and are a copy because bases are put in front. `view`
// holds the fields of the nearest view above; one with this object's name tells which component
// the object needs. `sceneLayer` is inherited unless a "layer" key replaces it.
TemplateReader::Node TemplateReader::ReadNode(std::string_view name, std::vector<Layer> layers, const Place* where,
                                              View& view, int sceneLayer) {
    Node node{.Where = where};
    node.Item.Name = name;
    node.Item.Layer = sceneLayer;
    AddBases(layers);

    auto field = view.Fields.find(name);
    const auto* type = field == view.Fields.end() ? nullptr : field->second->Type();
    // An abstract type can't be made, so such a field asks for nothing here.
    type = type && type->Create ? type : nullptr;
    if (type && IsBare(layers)) {
        AddLook(layers, *type, where);
    }

    struct Loose {
        std::string_view Name;
        Value Set;
    };
    // Members written without their component wait here until all layers are read, since that
    // component may only come in a later key or layer.
    std::vector<Loose> loose;
    for (const auto& layer : layers) {
        for (const auto& [key, json] : *layer.Members) {
            // AddBases and ReadChildren take care of these. "repeat" is read by the parent, from
            // the layers before their bases are added, so one at the top of a used template has no
            // effect.
            if (key == "use" || key == "children" || key == "repeat") {
                continue;
            }
            if (IsCapitalised(key)) {
                ReadComponent(node, key, json, layer);
            } else if (!ReadPlacement(node, key, json, layer.Where)) {
                loose.push_back({key, {json, layer.Where, layer.Rank}});
            }
        }
    }
    // Asked only after all layers, so that a component the template wrote itself can serve the
    // field and no second one is added.
    if (type && !FindPart(node, *field->second)) {
        AddPart(node, *type);
    }
    // The object's own components come first. What none of them takes stays in `loose` until the
    // children exist.
    std::erase_if(loose, [&](const Loose& one) { return PutHere(node, one.Name, one.Set); });

    View own;
    for (const auto& part : node.Parts) {
        for (const auto& member : part.Type->Members().Members) {
            if (IsViewField(member)) {
                own.Fields.emplace(member.Name, FieldOf(member));
                node.IsView = true;
            }
        }
    }
    // Below a view its own fields count, else those of the view further up, so a field can find
    // its object several levels down. AddMissing must follow, because it relies on the children
    // and on the names that ReadChildren left empty.
    ReadChildren(node, layers, node.IsView ? own : view);
    AddMissing(node, own);

    for (const auto& one : loose) {
        if (!PutBelow(node, one.Name, one.Set)) {
            std::vector<std::string> names;
            AddNamesBelow(node, names);
            Fail(one.Set.Where, "Nothing here or below has the member \"" + std::string(one.Name) + "\". " +
                                    KnownNames(one.Name, std::move(names)));
        }
    }
    return node;
}

// A rect or a text alone leaves an object bare; a component or children, even from a base, mean
// that somebody has laid it out.
bool TemplateReader::IsBare(const std::vector<Layer>& layers) {
    return std::ranges::none_of(layers, [](const Layer& layer) {
        return std::ranges::any_of(*layer.Members, [](const auto& member) {
            return member.key() == "children" || IsCapitalised(member.key());
        });
    });
}

// The last `use` counts; what it names may build on another.
void TemplateReader::AddBases(std::vector<Layer>& layers) {
    const JsonValue* use = nullptr;
    const Place* user = nullptr;
    for (const auto& layer : layers) {
        if (const auto* key = layer.Members->if_contains("use")) {
            use = key;
            user = layer.Where;
        }
    }
    // Bases are put in front one by one: if Shop uses Popup and Popup uses Panel, the layers
    // become Panel, Popup, Shop. A null in the strongest layer with a "use" drops the base that a
    // weaker one names.
    while (use && !use->is_null()) {
        if (!use->is_string()) {
            Fail(user, "\"use\" takes the key of a template.");
        }
        const auto* base = AddBase(layers, std::string(use->get_string()), user);
        // `base` points into `layers`, so it has to be read before the next AddBase inserts there.
        use = base ? base->Members->if_contains("use") : nullptr;
        user = base ? base->Where : nullptr;
    }
}

const TemplateReader::Layer* TemplateReader::AddBase(std::vector<Layer>& layers, std::string key, const Place* user) {
    // The place of a base has its user as parent, so this walk meets all files that are being
    // built on at this point. Without it, two templates that use each other would never end.
    for (const auto* place = user; place; place = place->Parent) {
        if (place->IsFile && place->Name == key) {
            Fail(user, "The template \"" + key + "\" builds on itself.");
        }
    }
    Ref<const JsonValue> file;
    try {
        file = Assets::Load<JsonValue>(key);
    } catch (const AssetError& error) {
        // An object whose base can't be loaded is still read, from the layers it has.
        Miss(user, error.Message());
        return nullptr;
    }
    if (!file->is_object()) {
        Fail(user, "\"" + key + "\" is no template.");
    }
    // Layers and loose names point into the loaded JSON, so it must live as long as the reader.
    _files.push_back(file);
    const auto* place = &_places.emplace_back(Place{user, std::move(key), true});
    // Each new base ranks below those added before it, which matches its place at the front.
    return &*layers.insert(layers.begin(), {&file->get_object(), place, --_lowestRank});
}

void TemplateReader::AddNamesBelow(const Node& node, std::vector<std::string>& names) {
    for (const auto& part : node.Parts) {
        AddNames(*part.Type, names);
    }
    for (const auto& child : node.Children) {
        AddNamesBelow(child, names);
    }
}

// Adds the usual look of a component that nobody has laid out: Defaults/<its name>, else the template named like it.
void TemplateReader::AddLook(std::vector<Layer>& layers, const ComponentType& type, const Place* where) {
    auto key = TemplateTree::FindKey(type);
    // AddBase would fail with "builds on itself" if a component's own template asked for that same
    // look again.
    for (const auto* place = where; place && !key.empty(); place = place->Parent) {
        if (place->IsFile && place->Name == key) {
            return;  // this is the component's own template
        }
    }
    if (!key.empty()) {
        AddBase(layers, std::move(key), where);
        AddBases(layers);
    }
}

bool TemplateReader::ReadPlacement(Node& node, std::string_view key, const JsonValue& json, const Place* where) {
    auto& item = node.Item;
    try {
        if (key == "rect") {
            ReadRect(node, json, where);
        } else if (key == "at") {
            auto at = Json::FromValue<Vector3>(json);
            // An axis without a size stretches with its parent, so a position alone needs a size
            // of 0. A size given earlier stays, while Merge drops the sides.
            node.X.Merge({.Size = node.X.Size.value_or(0), .Offset = at.X});
            node.Y.Merge({.Size = node.Y.Size.value_or(0), .Offset = at.Y});
            item.Position.Z = at.Z;
        } else if (key == "pivot") {
            item.Pivot = Json::FromValue<Vector2>(json);
        } else if (key == "scale") {
            item.Scale = json.is_number() ? Vector3(1, 1, 1) * json.to_number<float>() : Json::FromValue<Vector3>(json);
            // Two numbers say nothing about depth, so [2, 3] scales by (2, 3, 1).
            if (json.is_array() && json.get_array().size() == 2) {
                item.Scale.Z = 1;
            }
        } else if (key == "rotation") {
            item.Rotation = json.is_number() ? Vector3(0, 0, json.to_number<float>()) : Json::FromValue<Vector3>(json);
        } else if (key == "active") {
            item.IsActive = Json::FromValue<bool>(json);
        } else if (key == "layer") {
            auto name = Json::FromValue<std::string>(json);
            item.Layer = Layers::Index(name);
            if (item.Layer < 0) {
                Fail(where, "There is no layer \"" + name + "\".");
            }
        } else {
            // Not a key of placement: ReadNode keeps it as a loose member.
            return false;
        }
    } catch (const JsonError& error) {
        Fail(At(where, key), error.Message());
    }
    return true;
}

void TemplateReader::ReadRect(Node& node, const JsonValue& json, const Place* where) {
    if (json.is_array()) {
        auto [x, y, width, height] = Json::FromValue<std::array<float, 4>>(json);
        node.X = {.Size = width, .Offset = x};
        node.Y = {.Size = height, .Offset = y};
        return;
    }
    Axis x;
    Axis y;
    const std::pair<std::string_view, std::optional<float>*> sides[] = {
        {"left", &x.Low},   {"right", &x.High},  {"bottom", &y.Low}, {"top", &y.High},
        {"width", &x.Size}, {"height", &y.Size}, {"x", &x.Offset},   {"y", &y.Offset}};
    for (const auto& [key, number] : Json::FromValue<OrderedMap<std::string, float>>(json)) {
        auto side = std::ranges::find(sides, key, [](const auto& one) { return one.first; });
        if (side != std::end(sides)) {
            *side->second = number;
        } else if (key == "inset") {
            // Set at once, while single sides are collected and merged after the loop. So {"top":
            // 0, "inset": 10} gives 0 at the top and 10 elsewhere, whatever the order of the keys.
            node.X = node.Y = {.Low = number, .High = number};
        } else {
            Fail(At(where, "rect"),
                 "There is no \"" + key + "\". " +
                     KnownNames(key, {"left", "right", "top", "bottom", "inset", "width", "height", "x", "y"}));
        }
    }
    // Checked within one rect only; what contradicts a weaker layer is settled by Axis::Merge.
    if ((x.Low && x.High && x.Size) || (y.Low && y.High && y.Size)) {
        Fail(At(where, "rect"), "Two sides and the size between them can't all be given.");
    }
    node.X.Merge(x);
    node.Y.Merge(y);
}

// The values of `over` win. Earlier ones stay if they don't contradict those.
void TemplateReader::Axis::Merge(const Axis& over) {
    // An offset, or a size for an axis held at both sides, frees it from those sides: left 10 and
    // right 10 with a later width 200 become 200 in the centre. A single new side keeps the size
    // and drops the opposite side: left 5 and width 100 with a later right 0 stay 100 wide, at the
    // right.
    bool isFree = over.Offset || (over.Size && Low && High);
    if (isFree || (over.High && Size && !over.Low)) {
        Low.reset();
    }
    if (isFree || (over.Low && Size && !over.High)) {
        High.reset();
    }
    if (over.Low && over.High) {
        Size.reset();
    }
    if (over.Low || over.High) {
        Offset.reset();
    }
    Low = over.Low ? over.Low : Low;
    High = over.High ? over.High : High;
    Size = over.Size ? over.Size : Size;
    Offset = over.Offset ? over.Offset : Offset;
}

void TemplateReader::Axis::Solve(float pivot, float& anchorMin, float& anchorMax, float& position,
                                 float& sizeDelta) const {
    float from = 0;
    // Without a size the anchors span the parent. Left 10 and right 30 give a sizeDelta of -40,
    // and with a pivot of 0.5 the position is 10 - 20 = -10.
    if (!Size) {
        anchorMin = 0;
        anchorMax = 1;
        from = Low.value_or(0) + Offset.value_or(0);
        sizeDelta = -Low.value_or(0) - High.value_or(0);
    } else {
        // With a size both anchors meet at the given side, or in the middle. `from` is the lower
        // edge seen from there: right 20 and width 100 give -120, and with a pivot of 0.5 the
        // position is -70.
        anchorMin = anchorMax = Low ? 0 : High ? 1 : 0.5f;
        from = Low ? *Low : High ? -*High - *Size : Offset.value_or(0) - *Size / 2;
        sizeDelta = *Size;
    }
    position = from + pivot * sizeDelta;
}

void TemplateReader::ReadComponent(Node& node, std::string_view name, const JsonValue& json, const Layer& layer) {
    const auto* type = ComponentType::Find(name);
    if (!type) {
        std::vector<std::string> names;
        for (const auto* known : ComponentType::All()) {
            names.push_back(known->Name);
        }
        Fail(layer.Where, "There is no component \"" + std::string(name) + "\". " + KnownNames(name, std::move(names)));
    }
    if (json.is_null()) {
        // Layers are read from the weakest up, so this removes what weaker ones gave; a stronger
        // layer can still add the component afresh.
        std::erase_if(node.Parts, [&](const Part& part) { return part.Type == type; });
        return;
    }
    const auto* where = At(layer.Where, name);
    if (!json.is_object()) {
        Fail(where, "A component is written as an object of its members.");
    }
    auto& part = AddPart(node, *type);
    for (const auto& [key, value] : json.get_object()) {
        // Members are tried first, so a component with a member "enabled" of its own gets the
        // value instead of being switched.
        if (const auto* member = type->Members().FindInTemplate(key)) {
            Put(part, *member, {value, where, layer.Rank});
        } else if (key == "enabled" && value.is_bool()) {
            part.IsEnabled = value.get_bool();
        } else {
            std::vector<std::string> names;
            AddNames(*type, names);
            Fail(where, "There is no member \"" + std::string(key) + "\". " + KnownNames(key, std::move(names)));
        }
    }
}

void TemplateReader::AddChild(Node& node, const Node& child, std::size_t count) {
    constexpr std::size_t most = 20000;
    // Size covers the whole subtree, so 150 copies of a child with 200 objects count as 30000 and
    // fail before a single copy is made.
    node.Size += count * child.Size;
    if (node.Size > most) {
        Fail(child.Where,
             "These are " + Text::From(node.Size) + " objects; a template may have " + Text::From(most) + ".");
    }
    node.Children.insert(node.Children.end(), count, child);
}

void TemplateReader::ReadChildren(Node& node, const std::vector<Layer>& layers, View& view) {
    OrderedMap<std::string, std::vector<Layer>> children;
    for (const auto& layer : layers) {
        const auto* all = layer.Members->if_contains("children");
        if (!all) {
            continue;
        }
        const auto* where = At(layer.Where, "children");
        if (!all->is_object()) {
            Fail(where, "Children are written as an object of their names.");
        }
        for (const auto& [name, json] : all->get_object()) {
            const auto* place = At(where, name);
            if (json.is_object()) {
                children[name].push_back({&json.get_object(), place, layer.Rank});
            } else if (json.is_null()) {
                // Forgets the child's weaker layers. The name is also noted for the view, so that
                // AddMissing doesn't bring the object back.
                children.erase(std::string(name));
                view.LeftEmpty.insert(std::string(name));
            } else {
                Fail(place, "An object of the scene is written as an object.");
            }
        }
    }
    for (const auto& [name, own] : children) {
        std::int64_t count = 1;
        for (const auto& layer : own) {
            if (const auto* repeat = layer.Members->if_contains("repeat")) {
                // The strongest layer with a "repeat" decides. 5.0 or "5" is no whole number here
                // and becomes -1, which fails below; 0 is allowed and leaves the child out.
                count = repeat->is_int64() ? repeat->get_int64() : -1;
                if (count < 0 || count > 10000) {
                    Fail(layer.Where, "\"repeat\" takes a whole number.");
                }
            }
        }
        if (count > 0) {
            // Read once and then copied, so the copies are equal and share their places in errors.
            auto child = ReadNode(name, own, own.back().Where, view, node.Item.Layer);
            AddChild(node, child, static_cast<std::size_t>(count));
        }
    }
}

// Adds the objects that a view's fields ask for and its template leaves out. So a new view shows all that it has, in a
// column.
void TemplateReader::AddMissing(Node& node, View& view) {
    struct Shown {
        std::size_t Child;
        float Height;
    };
    std::vector<Shown> column;
    float total = usualSpacing;
    // Goes by index because AddPart below can grow node.Parts, which would break iterators; the
    // components added are visited too.
    for (std::size_t i = 0; i < node.Parts.size(); i++) {
        for (const auto& member : node.Parts[i].Type->Members().Members) {
            const auto* field = IsViewField(member) ? FieldOf(member) : nullptr;
            std::string name(member.Name);
            if (!field || field->IsList || node.Parts[i].Values.contains(&member) || FindBelow(node, name)) {
                continue;
            }
            if (view.LeftEmpty.contains(name)) {
                // The null makes WriteLinks leave the field empty. Without it, another component
                // of this same object could be linked.
                Put(node.Parts[i], member, {nullptr, node.Where, 0});
                continue;
            }
            const auto* type = field->Type();
            // A component that sits beside this one on the same object can serve the field;
            // WriteLinks finds it there again.
            if (!field->IsObject && (!type || !type->Create || FindPart(node, *field, &node.Parts[i]))) {
                continue;
            }
            if (type && std::ranges::find(invisibleComponents, type->Name) != std::end(invisibleComponents)) {
                AddPart(node, *type);
                continue;
            }
            // This text wins over the one in the usual look, but any text that a template writes wins over this.
            Value text{boost::json::string(name.substr(1)), node.Where, _lowestRank - 1};
            // `text` must be made before this call, which lowers _lowestRank when it adds the
            // usual look. If the lowest rank is -2, text and look both get -3, and at equal rank
            // the later Put wins. The object has no layers of its own; its component comes from
            // the field in `view`.
            AddChild(node, ReadNode(name, {}, At(node.Where, name), view, node.Item.Layer), 1);
            auto& child = node.Children.back();
            if (type && Assets::Contains("Defaults/" + type->Name)) {
                PutBelow(child, "text", text);
                column.push_back({node.Children.size() - 1, child.Y.Size.value_or(usualHeight)});
                total += column.back().Height + usualSpacing;
            }
        }
    }
    // Two objects of the usual height need 24 + 144 + 144 = 312. In an object 156 high the scale
    // is 0.5, so they are 60 high with their tops at 12 and 84. Columns that fit aren't stretched.
    float scale = std::min(1.0f, node.Y.Size.value_or(screenHeight) / total);
    float top = usualSpacing;
    for (const auto& shown : column) {
        node.Children[shown.Child].Y = {.High = top * scale, .Size = shown.Height * scale};
        top += shown.Height + usualSpacing;
    }
}

// Searches by name. Each child comes before what is below it; the inside of other views is left out.
const TemplateReader::Node* TemplateReader::FindBelow(const Node& node, std::string_view name) {
    for (const auto& child : node.Children) {
        if (child.Item.Name == name) {
            return &child;
        }
        if (const auto* found = child.IsView ? nullptr : FindBelow(child, name)) {
            return found;
        }
    }
    return nullptr;
}

// "Timer/Text" takes the first Timer at any depth, then the first Text at any depth below it. If
// that Timer has no Text, other Timers aren't tried. A path can lead into a view, as the search
// starts anew below what was found.
const TemplateReader::Node* TemplateReader::FindAt(const Node& node, std::string_view path) {
    const auto slash = path.find('/');
    const auto* found = FindBelow(node, path.substr(0, slash));
    return !found || slash == path.npos ? found : FindAt(*found, path.substr(slash + 1));
}

// Serves the lists: matches come in the order of the tree, and the inside of a match is searched
// as well unless it is a view.
void TemplateReader::FindAllBelow(const Node& node, std::string_view name, std::vector<const Node*>& found) {
    for (const auto& child : node.Children) {
        if (child.Item.Name == name) {
            found.push_back(&child);
        }
        if (!child.IsView) {
            FindAllBelow(child, name, found);
        }
    }
}

// An object has at most one component of a type, so layers that name the same one share a Part.
// The reference holds until the next component is added to the node.
TemplateReader::Part& TemplateReader::AddPart(Node& node, const ComponentType& type) {
    for (auto& part : node.Parts) {
        if (part.Type == &type) {
            return part;
        }
    }
    if (!type.Create) {
        Fail(node.Where, "The component " + type.Name + " is abstract.");
    }
    return node.Parts.emplace_back(Part{.Type = &type});
}

const TemplateReader::Part* TemplateReader::FindPart(const Node& node, const SceneField& field, const Part* besides) {
    for (const auto& part : node.Parts) {
        // Accepts needs a real component to look at, so one sample of each type is made when first
        // asked for and kept.
        auto& sample = _samples[part.Type];
        if (!sample) {
            sample = part.Type->Create();
        }
        if (&part != besides && field.Accepts(*sample)) {
            return &part;
        }
    }
    return nullptr;
}

void TemplateReader::Put(Part& part, const Described::Member& member, Value value) {
    auto [place, isNew] = part.Values.try_emplace(&member, value);
    if (isNew) {
        return;
    }
    auto& old = place.value();
    // The weaker value must lie below, even if it comes later, as a loose text from a base does.
    // With {"a": 1} of rank 0 stored and {"a": 2, "b": 3} of rank -1 coming in, the swap makes the
    // result {"a": 1, "b": 3}.
    if (value.Rank < old.Rank) {
        std::swap(value, old);
    }
    Merge(old.Json, value.Json);
    old.Where = value.Where;
    old.Rank = value.Rank;
}

bool TemplateReader::PutHere(Node& node, std::string_view name, const Value& value) {
    for (auto& part : node.Parts) {
        if (const auto* member = part.Type->Members().FindInTemplate(name)) {
            Put(part, *member, value);
            return true;
        }
    }
    return false;
}

// Depth first, and the first object that has the member ends the search, so of repeated children
// only the first gets the value. Unlike FindBelow, this looks into other views too.
bool TemplateReader::PutBelow(Node& node, std::string_view name, const Value& value) {
    return PutHere(node, name, value) ||
           std::ranges::any_of(node.Children, [&](Node& child) { return PutBelow(child, name, value); });
}

// The finished tree
// ----------------------------------------------------------------------------------------------------

// A text that is a key follows the player's language.
void TemplateReader::Localize(Node& node) {
    for (auto& child : node.Children) {
        Localize(child);
    }
    const auto& label = ComponentType::Of<Label>();
    const auto& localized = ComponentType::Of<LocalizedLabel>();
    auto part = std::ranges::find(node.Parts, &label, &Part::Type);
    auto bound = std::ranges::find(node.Parts, &localized, &Part::Type);
    // A LocalizedLabel with members of its own was set up by the template and stays as it is.
    if (part == node.Parts.end() || (bound != node.Parts.end() && !bound->Values.empty())) {
        return;
    }
    auto value = part->Values.find(label.Members().Find("Text"));
    if (value == part->Values.end() || !value->second.Json.is_string()) {
        return;
    }
    // A copy, since AddPart below can move the parts that the original lives in. It also lends its
    // place and rank to the added members.
    auto text = value->second;
    const std::string written(text.Json.get_string());
    std::optional<Localization::Entry> entry;
    try {
        entry = Localization::Find(written);
    } catch (const ArgumentError& error) {
        Fail(text.Where, error.Message());
    }
    if (entry) {
        auto& added = AddPart(node, localized);
        const std::pair<std::string_view, std::string_view> members[] = {
            {"Table", entry->Table}, {"Key", entry->Key}, {"_shown", written}};
        for (const auto& [name, member] : members) {
            text.Json = boost::json::string(member);
            Put(added, *localized.Members().Find(name), text);
        }
    }
}

// Goes through the tree in the same order as Write, so Index is the position in _items and
// FirstPart that of the first component in _parts. A root with two components and children with
// one each get 0, 2 and 3 as FirstPart.
void TemplateReader::Number(Node& node) {
    node.Index = _items++;
    node.FirstPart = _parts;
    _parts += node.Parts.size();
    for (auto& child : node.Children) {
        Number(child);
    }
}

void TemplateReader::Write(const Node& node, std::size_t parent) {
    auto item = node.Item;
    item.Parent = parent;
    // Solved this late because the position depends on the pivot, which may be read after the rect
    // or come from a stronger layer.
    node.X.Solve(item.Pivot.X, item.AnchorMin.X, item.AnchorMax.X, item.Position.X, item.SizeDelta.X);
    node.Y.Solve(item.Pivot.Y, item.AnchorMin.Y, item.AnchorMax.Y, item.Position.Y, item.SizeDelta.Y);
    _tree->_items.push_back(std::move(item));
    for (const auto& part : node.Parts) {
        auto index = _tree->_parts.size();
        auto& written = _tree->_parts.emplace_back(TemplateTree::Part{.Item = node.Index, .Type = part.Type});
        written.IsEnabled = part.IsEnabled;
        WriteValues(node, part, written);
        for (const auto& member : part.Type->Members().Members) {
            if (const auto* field = FieldOf(member)) {
                WriteLinks(node, part, index, member, *field);
            }
        }
    }
    for (const auto& child : node.Children) {
        Write(child, node.Index);
    }
}

// Reads each value once, into the component that copies are made of.
void TemplateReader::WriteValues(const Node& node, const Part& from, TemplateTree::Part& to) {
    to.Original = from.Type->Create();
    void* original = to.Original->Whole();
    for (const auto& [member, value] : from.Values) {
        if (FieldOf(*member)) {
            continue;
        }
        const auto* where = At(value.Where, InTemplate(member->Name));
        Assets::Detail::Substitutions missing;
        try {
            SetValue(*member, original, value.Json);
        } catch (const Exception& error) {
            Fail(where, error.Message());
        }
        for (const auto& reason : std::exchange(missing.Reasons, {})) {
            ReportUnhandled(std::make_exception_ptr(ErrorAt(where, reason)));
        }
        to.Members.push_back(member);
    }
    for (const auto& member : from.Type->Members().Members) {
        // Looks at the extra itself, because FieldOf hides fields without a Set. A default is made
        // only where the template wrote nothing.
        const auto* field = static_cast<const SceneField*>(member.Extra());
        if (field && field->SetDefault && !from.Values.contains(&member)) {
            try {
                field->SetDefault(member.In(original));
            } catch (const Exception& error) {
                Fail(At(node.Where, member.Name), error.Message());
            }
            to.Members.push_back(&member);
        }
    }
}

// A list may be written as its only item.
void TemplateReader::SetValue(const Described::Member& member, void* component, const JsonValue& json) {
    try {
        member.Set(component, json);
    } catch (const JsonError&) {
        if (json.is_array() || json.is_null()) {
            throw;
        }
        try {
            member.Set(component, boost::json::array{json});
            return;
        } catch (const JsonError&) {
        }
        // Passes on the first error, which speaks of the value as it was written and not of the
        // list tried around it.
        throw;
    }
}

void TemplateReader::WriteLinks(const Node& node, const Part& part, std::size_t index, const Described::Member& member,
                                const SceneField& field) {
    std::vector<const Node*> targets;
    bool isNamed = false;
    if (auto value = part.Values.find(&member); value != part.Values.end()) {
        if (value->second.Json.is_null()) {
            return;
        }
        const auto* name = value->second.Json.if_string();
        const auto* target = name ? FindAt(node, *name) : nullptr;
        if (!target) {
            Fail(At(value->second.Where, member.Name), "It takes the place of an object below.");
        }
        targets.push_back(target);
        isNamed = true;
    } else if (field.IsList) {
        FindAllBelow(node, member.Name, targets);
    } else if (const auto* target = FindBelow(node, member.Name)) {
        targets.push_back(target);
    }
    // With no object of that name, a view's field takes a fitting component beside its own. If
    // there is none either, it gets no link.
    if (targets.empty() && !field.IsList && IsViewField(member)) {
        if (const auto* own = FindPart(node, field, &part)) {
            _tree->_links.push_back({index, &member, node.Index, IndexOf(node, *own)});
        }
        return;
    }
    for (const auto* target : targets) {
        // A field for an object links to the object itself, with None as its component. Otherwise
        // the target must have a component that fits; if not, named fields and a view's own fail,
        // while public ones are passed over.
        const auto* accepted = field.IsObject ? nullptr : FindPart(*target, field);
        if (accepted || field.IsObject) {
            auto targetPart = accepted ? IndexOf(*target, *accepted) : TemplateTree::Link::None;
            _tree->_links.push_back({index, &member, target->Index, targetPart});
        } else if (isNamed || IsViewField(member)) {
            Fail(target->Where,
                 "Nothing on it can stand in the field " + std::string(member.Name) + " of " + part.Type->Name + ".");
        }
    }
}

std::size_t TemplateReader::IndexOf(const Node& node, const Part& part) {
    // `part` must be an element of node.Parts and not a copy, as its distance from the first one
    // is what counts: the second component of a node whose FirstPart is 3 has index 4.
    return node.FirstPart + static_cast<std::size_t>(&part - node.Parts.data());
}

}  // namespace Engine
