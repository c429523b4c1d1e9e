/*
 * Turns a JSON tree into scene objects in two passes. ReadObject walks the tree, makes the
 * objects, enters them in _names and applies their keys, but only queues component members in
 * _waiting; ReadWaiting sets those afterwards, so that a reference can point to an object further
 * down in the file. A "template" key leads through Resources::FindTemplate into ReadTemplate,
 * which uses a reader of its own; templatesUnderWay is what these nested readers share.
 * UnusableFile gives up the whole file and is caught in ReadScene or ReadTemplate, while smaller
 * faults are reported and reading goes on.
 */
#include "runtime/core/ObjectReader.h"

#include <charconv>

#include "runtime/core/Layers.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Text.h"

namespace {

// Bounds the recursion of ReadObject. A root has depth 0, so an object at depth 200 is still read
// and one at 201 gives up the file; a nested template counts from 0 again.
constexpr int DeepestNesting = 200;

struct UnusableFile : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Templates under way, the outermost first. One that turns out to lie inside itself cannot be used, nor can those
// between.
struct Reading {
    std::string path;
    bool isUsable = true;
};
std::vector<Reading> templatesUnderWay;

// With a, b and c under way and c asking for b, this marks b and c but not a, which merely
// contains the circle. The marks are needed because the exception gets no further than the
// ReadTemplate of c; b learns from its mark, in MakeObject, that it must give up too.
void RefuseCircle(const std::string& path) {
    const auto begin = std::find_if(templatesUnderWay.begin(), templatesUnderWay.end(),
                                    [&](const Reading& reading) { return reading.path == path; });
    if (begin == templatesUnderWay.end()) return;
    for (auto reading = begin; reading != templatesUnderWay.end(); ++reading) reading->isUsable = false;
    throw UnusableFile("the template \"" + path + "\" lies inside itself");
}

// Goes depth first and compares a child before what lies below it, so the first match in that
// order wins. The object itself is not compared.
SceneObject* FindBelow(const SceneObject& object, std::string_view name) {
    for (const Transform* child : object.transform().Children()) {
        if (child->Object().Name == name) return &child->Object();
        if (SceneObject* found = FindBelow(child->Object(), name)) return found;
    }
    return nullptr;
}

}  // namespace

std::vector<SceneObject*> ObjectReader::ReadScene(const JsonNode& scene) {
    const auto objects = scene.Member("objects");
    if (!objects || objects->GetKind() != JsonNode::Kind::Array) {
        Error("a scene is an object with the list \"objects\"");
        return {};
    }
    try {
        for (const auto& node : objects->Elements()) ReadObject(*node, nullptr, 0);
    } catch (const UnusableFile& e) {
        Error(e.what());
        return {};
    }
    ReadWaiting();
    std::vector<SceneObject*> roots;
    // Ownership passes to the caller here, as bare pointers. When the scene is given up earlier,
    // the roots stay with this reader.
    for (auto& root : _roots) roots.push_back(root.release());
    return roots;
}

std::unique_ptr<ObjectTemplate> ObjectReader::ReadTemplate(const std::string& path, const JsonNode& object) {
    ObjectReader reader("templates/" + path + ".json");
    std::unique_ptr<ObjectTemplate> made;
    // Pushed before reading, so that a "template" key at any depth inside finds this path. The
    // catch below lets an UnusableFile reach the pop as well; an entry left behind would make a
    // later use of the path look like a circle.
    templatesUnderWay.push_back({path});
    try {
        reader.ReadObject(object, nullptr, 0);
        reader.ReadWaiting();
        std::string& name = reader._roots.front()->Name;
        // A root without a name is called after the last part of the path: "props/crane" gives
        // "crane". Without a slash, npos + 1 wraps to 0 and the whole path is taken.
        if (name.empty()) name = path.substr(path.rfind('/') + 1);
        made.reset(new ObjectTemplate{std::move(reader._roots.front()), std::move(reader._names)});
    } catch (const UnusableFile& e) {
        reader.Error(e.what());
    }
    templatesUnderWay.pop_back();
    return made;
}

SceneObject& ObjectReader::ReadObject(const JsonNode& node, SceneObject* parent, int depth) {
    if (depth > DeepestNesting) throw UnusableFile(Format("objects are nested deeper than {0}", DeepestNesting));
    Scenes::GoOnWithLongWork();
    const auto id = node.Member("id");
    // Without an id: a name that no reference can have.
    const std::string name = id ? id->Text() : Format(":{0}", _names.size());
    SceneObject& object = MakeObject(node, name);
    // A root is owned from here on, so that it is not leaked when something below it throws.
    if (!parent) _roots.emplace_back(&object);
    object.Join(nullptr, parent);
    object.RefreshActivity();
    // emplace keeps the first object under a repeated id, and the id goes on meaning that one. The
    // second object is still read.
    if (!_names.emplace(name, &object).second) Warn("the id \"" + name + "\" is used twice");
    ReadKeys(object, node, name, depth);
    return object;
}

// The result belongs to nobody yet; ReadObject puts it under a root or its parent. A missing
// template gives a plain object, so that the other keys of the node still apply.
SceneObject& ObjectReader::MakeObject(const JsonNode& node, const std::string& name) {
    const auto path = node.Member("template");
    if (!path) return *new SceneObject("");
    // Has to come before FindTemplate, which remembers a template only once it has been read: a
    // circle would otherwise recurse without end.
    RefuseCircle(path->Text());
    const ObjectTemplate* source = Resources::FindTemplate(path->Text());
    // The call above may have read further templates and found that the one being read here is
    // part of a circle. In a scene outside all templates the list is empty.
    if (!templatesUnderWay.empty() && !templatesUnderWay.back().isUsable)
        throw UnusableFile("the template \"" + path->Text() + "\" holds this one");
    if (!source) {
        Error("there is no template \"" + path->Text() + "\"");
        return *new SceneObject("");
    }
    Cloner cloner;
    SceneObject& copy = cloner.Copy(*source->root);
    // Enters the parts of the copy under the id used here: with the id "yard", the template's
    // "crane" becomes "yard/crane" and its "crane/hook" becomes "yard/crane/hook".
    for (const auto& [inner, object] : source->names)
        _names[name + "/" + inner] = static_cast<SceneObject*>(cloner.Copies().Of(*object));
    return copy;
}

// Serves new objects and, through "changes", those that came with a template. A missing key leaves
// its value alone, so changes need to list only what differs. The parameter name is the key in
// _names, not the object's Name.
void ObjectReader::ReadKeys(SceneObject& target, const JsonNode& node, const std::string& name, int depth) {
    const auto read = [&](const char* key, auto&& use) {
        if (const auto value = node.Member(key)) use(*value);
    };
    read("name", [&](const JsonNode& value) { target.Name = value.Text(); });
    object = target.Name;
    read("tag", [&](const JsonNode& value) { target.Tag = value.Text(); });
    read("layer", [&](const JsonNode& value) {
        // A number is taken as it is, a text is looked up. A negative result keeps the present
        // layer.
        const int layer = value.IsNumber() ? value.Int() : Layers::Number(value.Text());
        if (layer >= 0) target.Layer = layer;
        else Warn("there is no layer \"" + value.Text() + "\"");
    });
    read("active", [&](const JsonNode& value) { target.SetActive(value.Boolean()); });
    // Further keys come from a table in Scenes, each with a function that applies the value. The
    // search for unknown keys below accepts the same table.
    for (const auto& key : Scenes::Keys())
        read(key.first.c_str(), [&](const JsonNode& value) { key.second(target, value); });
    ReadPose(target, node);
    read("components", [&](const JsonNode& value) { ReadComponents(target, value); });
    read("children", [&](const JsonNode& value) {
        for (const auto& child : value.Elements()) ReadObject(*child, &target, depth + 1);
    });
    read("changes", [&](const JsonNode& value) {
        for (const auto& [inner, changes] : value.Members()) {
            // For "crane" inside the object "yard" this looks for "yard/crane". Template parts
            // were entered by MakeObject and children have been read by now, so both can be found.
            // The longer name is passed on, which lets changes nest.
            SceneObject* changed = FindObject(name + "/" + inner);
            if (changed) ReadKeys(*changed, *changes, name + "/" + inner, depth);
            else Warn("there is no object \"" + inner + "\" to change");
        }
    });
    for (const auto& [key, value] : node.Members()) {
        static const std::vector<std::string> known = {"id",         "name",     "tag",      "layer",
                                                       "active",     "position", "scale",    "rotation",
                                                       "components", "children", "template", "changes"};
        if (std::find(known.begin(), known.end(), key) == known.end() && !Scenes::Keys().contains(key))
            Warn("unknown key \"" + key + "\"");
    }
}

void ObjectReader::ReadPose(SceneObject& target, const JsonNode& node) {
    Transform& transform = target.transform();
    // The value passed in tells the type and is also the place to read into. When the key is
    // missing or ReadValue fails, use is not called and the transform keeps what it had, for
    // example from its template.
    const auto read = [&](const char* key, auto value, auto&& use) {
        const auto found = node.Member(key);
        if (found && ReadValue(TypeOf<decltype(value)>(), &value, *found, *this)) use(value);
    };
    member = "position";
    read("position", Vec3(), [&](Vec3 position) { transform.SetLocalPosition(position); });
    member = "rotation";
    read("rotation", Quat(), [&](Quat rotation) { transform.SetLocalRotation(rotation); });
    member = "scale";
    const auto scale = node.Member("scale");
    // A bare number scales all axes alike: 2 gives (2, 2, 2).
    if (scale && scale->IsNumber()) transform.SetLocalScale(Vec3::One() * float(scale->Number()));
    else read("scale", Vec3(), [&](Vec3 value) { transform.SetLocalScale(value); });
    member.clear();
}

// The n-th entry of a class changes the n-th component of just that class that is there already; further ones are added.
void ObjectReader::ReadComponents(SceneObject& target, const JsonNode& entries) {
    // Listed before any entry is applied, so that components added below are not taken for old
    // ones. With one component of a class present, the first of three entries changes it and the
    // other two go to Own.
    std::vector<Component*> present;
    for (const auto& component : target.Components()) present.push_back(component.get());
    const auto take = [&](const Type& type) -> Component* {
        // Compares the exact class, not its descendants. A taken slot is set to null, so the next
        // entry of that class gets the next component.
        const auto found = std::find_if(present.begin(), present.end(),
                                        [&](const Component* c) { return c && &c->DescribedClass() == &type; });
        return found == present.end() ? nullptr : std::exchange(*found, nullptr);
    };
    for (const auto& entry : entries.Elements()) {
        // Looked up ahead of the loop, since it holds for all components of the entry, wherever it
        // stands among them.
        const auto enabled = entry->Member("enabled");
        for (const auto& [className, members] : entry->Members()) {
            if (className == "enabled") continue;
            const Type* found = Type::Find(className);
            if (!found || !found->Is(TypeOf<Component>())) {
                Error("there is no component \"" + className + "\"");
                continue;
            }
            Component* component = take(*found);
            if (!component) component = target.Own(*found);
            if (!component) continue;
            if (enabled) component->SetEnabled(enabled->Boolean());
            // The members are only borrowed: the JSON tree has to live until ReadWaiting is
            // through.
            _waiting.push_back({component, members.get()});
        }
    }
}

// Members that came with a template were set when it was read and then copied, so what is set here
// lies on top of them.
void ObjectReader::ReadWaiting() {
    for (const auto& [waiting, members] : _waiting) {
        object = waiting->Object().Name;
        component = waiting;
        ReadMembers({&waiting->DescribedClass(), waiting}, *members, *this);
    }
    component = nullptr;
}

// Tries the whole name, then cuts off the last part and tries again. If only "yard" is entered,
// "yard/crane/Hook" first finds "crane" somewhere below it and then "Hook" below that. None when
// no leading part is known.
SceneObject* ObjectReader::FindObject(const std::string& name) const {
    if (const auto found = _names.find(name); found != _names.end()) return found->second;
    // What has no id, such as the parts of a model, is found by its own name below the object.
    const size_t slash = name.rfind('/');
    if (slash == std::string::npos) return nullptr;
    const SceneObject* above = FindObject(name.substr(0, slash));
    return above ? FindBelow(*above, name.substr(slash + 1)) : nullptr;
}

// "#crane", "#crane:Hook", "#crane:Hook:1", or the path of a resource.
Referable* ObjectReader::Resolve(const std::string& text, const Type& reference) {
    if (!text.starts_with('#')) return ReadContext::Resolve(text, reference);
    const auto parts = Split(text.substr(1), ':');
    SceneObject* found = FindObject(parts[0]);
    if (!found) {
        Warn("there is no object \"" + text + "\"");
        return nullptr;
    }
    // A bare "#crane" means the object where the reference accepts one, otherwise its first
    // component that the reference accepts.
    if (parts.size() == 1 && reference.Reference().accepts(found)) return found;
    const Type* wanted = parts.size() > 1 ? Type::Find(parts[1]) : nullptr;
    int skipped = parts.size() > 2 ? TryParse<int>(parts[2]).value_or(0) : 0;
    for (const auto& candidate : found->Components()) {
        if (wanted && !candidate->DescribedClass().Is(*wanted)) continue;
        // Only components that fit are counted, as skipped-- comes after the test. For
        // "#crane:Hook:1" the first fitting one lowers skipped from 1 to 0 and the second is the
        // answer.
        if (reference.Reference().accepts(candidate.get()) && skipped-- == 0) return candidate.get();
    }
    Warn("\"" + text + "\" is nothing that can stand here");
    return nullptr;
}
