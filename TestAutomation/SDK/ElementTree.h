#pragma once

#include "Base/Json.h"
#include "Engine/Scene/SceneObject.h"

struct _xmlDoc;
struct _xmlNode;

namespace TestAutomation {

using namespace Base;
using namespace Engine;

// The XPath query can't be used; the message says why.
class XPathException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "XPathException"; }
};

// The running game as a document that XPath 1.0 can ask: "/" is the game, below it stands the scene, then its objects;
// behind an object's children stand its components that can be seen, heard or touched.
//
//     //SceneObject[@Id='PlayButton'][@Visible='True']
//     //Text[@Text='Collect']
//
// It is a picture of one moment: make a new one for each question, on the main thread, and keep nothing of it.
class ElementTree {
public:
    // Finding out whether an object can be touched costs a hit test. `All` does that for every object, for queries that
    // ask for it.
    enum class Touchable : std::uint8_t { OfResults, All };

    explicit ElementTree(Touchable touchable = Touchable::OfResults);
    // Tests as many objects as this query needs.
    explicit ElementTree(const std::string& xpath) : ElementTree(NeededBy(xpath)) {}
    ~ElementTree();
    ElementTree(const ElementTree&) = delete;

    struct Element {
        std::string Type;
        Handle<SceneObject> Object;  // none for the game and the scene
        int Depth = 0;
        _xmlNode* Node = nullptr;
    };
    // In document order, each once. Throws an XPathException for a query that is none, or that gives no elements.
    std::vector<Element> Select(const std::string& xpath) const;
    // The one nearest to the root, the first of several; empty for none.
    static std::optional<Element> Nearest(const std::vector<Element>& elements);

    // As clients get it: id, type, touchable, visible, outOfScreen, spriteName, and text if it has one.
    JsonValue ToJson(const Element& element) const;
    // The whole tree, each element with its "children".
    JsonValue ToJson() const;

private:
    static Touchable NeededBy(const std::string& xpath);
    void AddObject(_xmlNode* parent, const SceneObject& object);
    static void AddComponent(_xmlNode* parent, Component& component);
    JsonValue ToJson(_xmlNode* node, bool withChildren) const;

    Touchable _touchable;
    _xmlDoc* _document;
};

}  // namespace TestAutomation
