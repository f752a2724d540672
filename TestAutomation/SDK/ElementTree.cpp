/*
 * Copies the scene into a libxml2 document so that XPath can search it, and turns the nodes found
 * back into scene objects or JSON. The constructor walks the scene once: objects become
 * SceneObject nodes, and known components become child nodes named by their kind, with a pointer
 * to the scene object in the node's _private field. Select runs a query on that copy, and ToJson
 * reads the attributes back. Because it is a copy, later changes in the scene don't show in it,
 * and its nodes live no longer than the tree.
 */
#include "TestAutomation/SDK/ElementTree.h"

#include <unordered_set>

#include <libxml/xpath.h>

#include "Base/Text.h"
#include "Engine/Animation/Particles.h"
#include "Engine/Audio/AudioSource.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/SpriteRenderer.h"
#include "Engine/UI/TextInput.h"
#include "TestAutomation/SDK/ScreenPlace.h"

namespace TestAutomation {

// libxml2 uses unsigned char for UTF-8 text, so the bytes can be passed on unchanged.
static const xmlChar* Xml(const char* text) {
    return reinterpret_cast<const xmlChar*>(text);
}

// The new node belongs to the parent's document and is freed with it. This also works with the
// document itself as parent, since xmlDoc and xmlNode start with the same fields.
static xmlNode* AddElement(xmlNode* parent, const char* name) {
    return xmlAddChild(parent, xmlNewDocNode(parent->doc, nullptr, Xml(name), nullptr));
}

static void SetAttribute(xmlNode* node, const char* name, const std::string& value) {
    xmlSetProp(node, Xml(name), Xml(value.c_str()));
}
// Takes exactly bool. With a plain bool parameter, a string literal would come here, as its
// conversion to bool wins over the one to std::string.
static void SetAttribute(xmlNode* node, const char* name, std::same_as<bool> auto value) {
    SetAttribute(node, name, Text::From(value));
}

static std::optional<std::string> AttributeOf(xmlNode* node, const char* name) {
    if (node->type != XML_ELEMENT_NODE) {
        return std::nullopt;
    }
    // xmlGetProp returns a copy that the caller must free with xmlFree, or null if the attribute
    // is missing.
    std::unique_ptr<xmlChar, decltype(xmlFree)> text(xmlGetProp(node, Xml(name)), xmlFree);
    return text ? std::optional<std::string>(reinterpret_cast<char*>(text.get())) : std::nullopt;
}

// The object that a node stands for, or whose component it stands for; null for the scene.
static SceneObject* ObjectOf(const xmlNode* node) {
    return static_cast<SceneObject*>(node->_private);
}

// The name is on purpose the opposite of what it tells: clients rely on that.
static bool OutOfScreen(const Component& component) {
    return ScreenPlace::IsOnScreen(ScreenPlace::Of(component.Owner()).Centre());
}

static void SetSprite(xmlNode* node, const Ref<const Picture>& picture) {
    // Without a picture the attribute is left out, which ToJson later tells apart from a name.
    if (picture) {
        SetAttribute(node, "SpriteName", PictureStore::Shared().NameOf(*picture));
    }
}

static bool TakesPointers(Component& component) {
    return dynamic_cast<IPointerDown*>(&component) || dynamic_cast<IPointerUp*>(&component) ||
           dynamic_cast<IPointerClick*>(&component) || dynamic_cast<IDraggable*>(&component) ||
           dynamic_cast<IScrollable*>(&component);
}

// Finding out whether an object can be touched is put off unless the query may read it. The words
// "@*" and "attribute::" count too, as they can reach the attribute without naming it. A match in
// a quoted value merely causes extra work.
ElementTree::Touchable ElementTree::NeededBy(const std::string& xpath) {
    auto reads = [&](const char* words) { return xpath.find(words) != std::string::npos; };
    return reads("Touchable") || reads("@*") || reads("attribute::") ? Touchable::All : Touchable::OfResults;
}

ElementTree::ElementTree(Touchable touchable) : _touchable(touchable), _document(xmlNewDoc(Xml("1.0"))) {
    auto* scene = AddElement(reinterpret_cast<xmlNode*>(_document), "Scene");
    // The scene is empty until the game has started.
    SetAttribute(scene, "Id", Scene::Current().Roots().empty() ? "EndToEndEditor" : "MainScene");
    SetAttribute(scene, "Visible", true);
    for (const auto& root : Scene::Current().Roots()) {
        AddObject(scene, *root);
    }
}

ElementTree::~ElementTree() {
    // Frees the nodes as well, so an Element's Node must not outlive the tree. The scene objects
    // behind _private are not touched.
    xmlFreeDoc(_document);
}

void ElementTree::AddObject(xmlNode* parent, const SceneObject& object) {
    auto* node = AddElement(parent, "SceneObject");
    // The field is libxml2's place for the user's own data. It isn't const, hence the cast.
    node->_private = const_cast<SceneObject*>(&object);
    SetAttribute(node, "Id", object.Name());
    SetAttribute(node, "Visible", object.IsActiveInHierarchy());
    if (_touchable == Touchable::All) {
        SetAttribute(node, "Touchable", ScreenPlace::IsTouchable(object));
    }
    // Children come before components, and that is also their order in the JSON of the whole tree.
    for (const auto& child : object.Children()) {
        AddObject(node, *child);
    }
    for (const auto& component : object.Components()) {
        AddComponent(node, *component);
    }
}

void ElementTree::AddComponent(xmlNode* parent, Component& component) {
    // A component's node points to the object that owns it, so a query that ends in "/Button"
    // still leads to something that can be clicked.
    const auto add = [&](const char* name, bool isVisible) {
        auto* node = AddElement(parent, name);
        node->_private = &component.Owner();
        SetAttribute(node, "Visible", isVisible);
        return node;
    };
    const bool isOn = component.IsActiveAndEnabled();
    // The first cast that fits decides the kind, so the special types stand before Graphic, and
    // any type that takes pointers comes last as a Button. A component that fits none gets no
    // node.
    if (auto* label = dynamic_cast<Label*>(&component)) {
        SetAttribute(add("Text", isOn), "Text", label->Text);
    } else if (auto* input = dynamic_cast<TextInput*>(&component)) {
        SetAttribute(add("TextEdit", isOn), "Text", input->Text());
    } else if (auto* image = dynamic_cast<Image*>(&component)) {
        auto* node = add("Image", isOn);
        SetAttribute(node, "Touchable", isOn && image->RaycastTarget);
        SetAttribute(node, "OutOfScreen", OutOfScreen(component));
        SetSprite(node, image->Sprite);
    } else if (auto* sprite = dynamic_cast<SpriteRenderer*>(&component)) {
        // Goes by the object alone, so a sprite whose component is switched off still counts as
        // visible here.
        SetSprite(add("Sprite", component.Owner().IsActiveInHierarchy()), sprite->Sprite);
    } else if (auto* particles = dynamic_cast<Particles*>(&component)) {
        add("Particles", particles->IsAlive(false));
    } else if (auto* graphic = dynamic_cast<Graphic*>(&component)) {
        auto* node = add("Image", isOn);
        SetAttribute(node, "OutOfScreen", OutOfScreen(component));
        SetAttribute(node, "Touchable", isOn && graphic->RaycastTarget);
    } else if (dynamic_cast<AudioSource*>(&component)) {
        add("Sound", isOn);
    } else if (TakesPointers(component)) {
        add("Button", isOn);
    }
}

std::vector<ElementTree::Element> ElementTree::Select(const std::string& xpath) const {
    std::unique_ptr<xmlXPathContext, decltype(&xmlXPathFreeContext)> context(xmlXPathNewContext(_document),
                                                                             xmlXPathFreeContext);
    int place = 0;
    // Relative queries start at the document, so "Scene" finds the same as "/Scene".
    context->node = reinterpret_cast<xmlNode*>(_document);
    // The callback is a plain function pointer and can't capture anything, so it gets the variable
    // through userData.
    context->userData = &place;
    // The error comes without a text, but with the place in the query.
    context->error = [](void* where, xmlError* error) { *static_cast<int*>(where) = error->int1; };
    std::unique_ptr<xmlXPathObject, decltype(&xmlXPathFreeObject)> result(
        xmlXPathEvalExpression(Xml(xpath.c_str()), context.get()), xmlXPathFreeObject);
    if (!result) {
        // The place counts from 0 and the message from 1, so an error at place 2 is told as letter
        // 3.
        throw XPathException(Text::Format("'{0}' is no XPath expression from letter {1} on.", xpath, place + 1));
    }
    // A query such as count(//Button) is valid, but gives a number.
    if (result->type != XPATH_NODESET) {
        throw XPathException("'" + xpath + "' gives a value, not elements.");
    }

    std::vector<Element> elements;
    std::unordered_set<const xmlNode*> known;
    // libxml2 may give a null node set when nothing was found.
    const int count = result->nodesetval ? result->nodesetval->nodeNr : 0;
    for (int i = 0; i < count; i++) {
        auto* node = result->nodesetval->nodeTab[i];
        // A namespace is listed among the nodes, but is none: it has no parent to ask for.
        if (node->type == XML_NAMESPACE_DECL) {
            continue;
        }
        // An attribute stands for its element.
        if (node->type == XML_ATTRIBUTE_NODE) {
            node = node->parent;
        }
        // Checked after an attribute was replaced by its element, so "//Text/@*" gives a Text once
        // and not once per attribute.
        if (!known.insert(node).second) {
            continue;
        }
        // Counts the nodes above: 0 for the document, 1 for the scene, 2 for a root object and 3
        // for its children and components.
        int depth = 0;
        for (auto* above = node->parent; above; above = above->parent) {
            depth++;
        }
        const bool isGame = node->type == XML_DOCUMENT_NODE;
        elements.push_back({.Type = isGame ? "Game" : reinterpret_cast<const char*>(node->name),
                            .Object = isGame ? nullptr : ObjectOf(node),
                            .Depth = depth,
                            .Node = node});
    }
    return elements;
}

std::optional<ElementTree::Element> ElementTree::Nearest(const std::vector<Element>& elements) {
    // Of several elements at the same depth the first one wins. An empty list gives no value.
    auto nearest = std::ranges::min_element(elements, {}, &Element::Depth);
    return nearest == elements.end() ? std::nullopt : std::optional(*nearest);
}

// The element must come from this tree, as its node is read here.
JsonValue ElementTree::ToJson(const Element& element) const {
    return ToJson(element.Node, false);
}

JsonValue ElementTree::ToJson() const {
    return ToJson(reinterpret_cast<xmlNode*>(_document), true);
}

JsonValue ElementTree::ToJson(xmlNode* node, bool withChildren) const {
    const bool isGame = node->type == XML_DOCUMENT_NODE;
    const std::string type = isGame ? "Game" : reinterpret_cast<const char*>(node->name);
    // A missing attribute counts as false, as nothing equals "True" then.
    const auto isTrue = [&](const char* name) { return AttributeOf(node, name) == "True"; };
    // The name is null for pictures that show no sprite, and empty for everything that is no picture.
    const bool isPicture = type == "Sprite" || (type == "Image" && ObjectOf(node)->Get<Image>());
    auto sprite = AttributeOf(node, "SpriteName");
    // If the tree left Touchable out, it is worked out now for this object. Components have it as
    // an attribute or count as untouchable.
    const bool isTouchable = type == "SceneObject" && _touchable == Touchable::OfResults
                                 ? ScreenPlace::IsTouchable(*ObjectOf(node))
                                 : isTrue("Touchable");
    boost::json::object json{
        {"id", AttributeOf(node, "Id").value_or("")},
        {"type", type},
        {"touchable", isTouchable},
        {"visible", isGame || isTrue("Visible")},
        {"outOfScreen", isTrue("OutOfScreen")},
        {"spriteName", sprite      ? JsonValue(*sprite)
                       : isPicture ? JsonValue()
                                   : JsonValue("")},
    };
    if (withChildren) {
        boost::json::array children;
        // Attributes are not among a node's children in libxml2, so this goes through objects and
        // components.
        for (auto* child = node->children; child; child = child->next) {
            children.push_back(ToJson(child, true));
        }
        json["children"] = std::move(children);
    }
    // Text and TextEdit nodes have this attribute; for others the key is left out instead of being
    // empty.
    if (auto text = AttributeOf(node, "Text")) {
        json["text"] = *text;
    }
    return json;
}

}  // namespace TestAutomation
