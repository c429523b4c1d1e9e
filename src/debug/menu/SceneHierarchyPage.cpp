/*
 * Lets someone walk through the objects of the running game and change values in their components.
 * The first page lists the root objects, or the children and components of the current object; a
 * press on a component hands it to the second page. That page keeps a stack of paths from the
 * component inwards, and Visit() resolves the last one anew for each use, be it the text, the
 * buttons or the editor. Both pages rebuild their own buttons whenever their target changes and
 * leave those of the base class alone.
 */
#include "debug/menu/SceneHierarchyPage.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include "debug/menu/TovakDebugMenuManager.h"
#include "engine/core/Extensions.h"
#include "engine/data/ExtensionsReflection.h"
#include "runtime/core/Json.h"
#include "runtime/core/Resources.h"
#include "runtime/core/ValueFiles.h"
#include "runtime/core/World.h"

// ---- the tree of objects ----

TovakDebugMenu_SceneHierarchy::TovakDebugMenu_SceneHierarchy(const std::string& menuName, const Ref<SceneObject>& root)
    : TovakDebugMenu(menuName),
      _menuName(menuName),
      _rootObj(root),
      _currObj(root),
      _componentMenu(std::make_shared<TovakDebugMenu_SystemObject>("COMPONENT")) {}

void TovakDebugMenu_SceneHierarchy::SetCurrentObject(const Ref<SceneObject>& object) {
    if (object == _currObj) return;
    _currObj = object;
    OnCurrentObjectChanged();
}

// Also runs before each showing, so children and components that came or went while the page was
// hidden are picked up.
void TovakDebugMenu_SceneHierarchy::OnCurrentObjectChanged() {
    _debugMenuName = _menuName + (_currObj ? ": " + Extensions::GetFullName(*_currObj) : "");
    RefreshButtons();
    RecalculateSizes();
}

// An object that is gone reads as "[OFF]".
std::string TovakDebugMenu_SceneHierarchy::GetActiveStateButtonLabel(const Ref<SceneObject>& object) {
    return object && object->IsActiveSelf() ? "[ON]" : "[OFF]";
}

static std::vector<SceneObject*> SortedRoots() {
    std::vector<SceneObject*> roots = World::Roots();
    // Sorted without regard to case; roots whose names are then equal keep the order in which
    // World gave them.
    std::ranges::stable_sort(roots, {}, [](const SceneObject* root) { return Lower(root->Name); });
    return roots;
}

void TovakDebugMenu_SceneHierarchy::RefreshButtons() {
    // Only buttons noted in _myButtons go, so the back button stays. The list is emptied first and
    // then filled again by AddOwn().
    for (const Button& button : std::exchange(_myButtons, {})) RemoveButton(button);
    if (_currObj) return AddButtonsOf(*_currObj);
    for (SceneObject* root : SortedRoots())
        AddOwn(root->Name, [this, object = Ref(root)] { SetCurrentObject(object); });
}

void TovakDebugMenu_SceneHierarchy::AddButtonsOf(SceneObject& object) {
    const Ref current(object);
    // The label is a function, so it is read again after the press and turns from "[ON]" to
    // "[OFF]". Both functions hold a Ref and test it, as the object may be gone by then.
    AddOwn([current] { return GetActiveStateButtonLabel(current); },
           [current] {
               if (current) current->SetActive(!current->IsActiveSelf());
           });
    AddOwn("^", [this] { GoUp(); });
    for (const Transform* child : object.transform().Children())
        AddOwn(child->Object().Name, [this, next = Ref(child->Object())] { SetCurrentObject(next); });
    for (const auto& component : object.Components())
        AddOwn("# " + component->DescribedClass().Name(), [this, shown = Ref(*component)] {
            if (shown) ViewComponent(*shown);
        });
}

void TovakDebugMenu_SceneHierarchy::GoUp() {
    // This has to come first: without a root object, a current object that is gone would equal
    // _rootObj and close the page.
    if (!_currObj) return OnCurrentObjectChanged();  // it is gone meanwhile: on with the roots
    if (_currObj == _rootObj) return TovakDebugMenuManager::NavigateBack();
    // Above a topmost object there is no parent, which makes the current object null and lists the
    // roots.
    SetCurrentObject(_currObj->Parent());
}

void TovakDebugMenu_SceneHierarchy::ViewComponent(Component& component) {
    // One page serves all components, so it gets its target before it is shown.
    _componentMenu->SetTarget(Extensions::GetFullName(component.Object()) + "/" + component.DescribedClass().Name(),
                              component);
    if (TovakDebugMenuManager::_pExists()) TovakDebugMenuManager::_pInstance()->NavigateTo(_componentMenu);
}

// ---- what a component holds ----

TovakDebugMenu_SystemObject::TovakDebugMenu_SystemObject(const std::string& menuName) : TovakDebugMenu(menuName) {
    // The button that refreshes the text is not in _myButtons, so it outlasts every change of
    // target.
    AddInfoTextFunction([this] { return GetInfoText(); }, true);
    AddInfoAreaFunction([this](const Rect&) { DrawEditor(); });
}

void TovakDebugMenu_SystemObject::Reset() {
    // With neither root nor path Visit() finds nothing, and title, buttons and editor stay empty.
    _root = nullptr;
    _pathStack.clear();
    OnTargetChanged();
}
void TovakDebugMenu_SystemObject::SetTarget(const std::string& name, Referable& root) {
    _rootName = name;
    _root = root;
    // The empty path stands for the component itself, so a stack of size 1 means that nothing
    // inside it has been opened.
    _pathStack = {DataPath()};
    OnTargetChanged();
}
void TovakDebugMenu_SystemObject::SetTarget(const DataPath& path) {
    // Each entry is a whole path from the root, not a single step; going back just drops the last
    // one.
    if (!_pathStack.empty() && path == _pathStack.back()) return;
    _pathStack.push_back(path);
    OnTargetChanged();
}
void TovakDebugMenu_SystemObject::SetTargetPrevious() {
    if (_pathStack.empty()) return;
    _pathStack.pop_back();
    OnTargetChanged();
}

std::string TovakDebugMenu_SystemObject::_pCurrentPath() const {
    if (_pathStack.empty()) return "";
    const std::string inside = _pathStack.back()._pFullPath();
    // Inside "Ship/Sailor" the path "health" gives "Ship/Sailor.health"; at the component itself
    // there is no dot.
    return _rootName + (inside.empty() ? "" : "." + inside);
}

// Not called when nothing is there any more.
void TovakDebugMenu_SystemObject::Visit(const std::function<void(Place)>& visit) const {
    // Callers set their default beforehand, since visit may not run at all.
    if (!_root || _pathStack.empty()) return;
    DataPathExtensions::Visit(_pathStack.back(), PlaceOf(*_root), [&](Place place) {
        // A Value is only a holder: what it holds is visited in its place, and an empty one is not
        // visited.
        if (Value* const any = place.As<Value>()) place = any->IsNone() ? Place() : any->Place();
        if (place) visit(place);
        return false;
    });
}

// What a reference leads to: "Eye (Camera)".
static std::string Describe(const Referable& target) {
    // The type comes from the object itself, so a derived class shows under its own name.
    const std::string type = Type::NameOf(typeid(target));
    if (const auto* resource = dynamic_cast<const Resource*>(&target)) return resource->Name() + " (" + type + ")";
    const std::string text = ToText(&target);
    return text.empty() ? type : text;
}

std::string TovakDebugMenu_SystemObject::GetInfoText() const {
    // Stays so when the path leads nowhere or the reference is empty.
    std::string text = "null";
    Visit([&](Place place) {
        if (place.type->GetKind() != Type::Kind::REFERENCE) text = TextOf(place);
        else if (const Referable* target = place.type->Reference().get(place.address)) text = Describe(*target);
    });
    return text;
}

void TovakDebugMenu_SystemObject::OnTargetChanged() {
    _debugMenuName = _pCurrentPath();
    Visit([this](Place place) { _debugMenuName += " (" + place.type->Name() + ")"; });
    // Ends any editing, so that DrawEditor() loads the text of the new target instead of keeping
    // the old one.
    _isRefused = _isEditing = false;
    RefreshButtons();
    RecalculateSizes();
}

void TovakDebugMenu_SystemObject::RefreshButtons() {
    for (const Button& button : std::exchange(_myButtons, {})) RemoveButton(button);
    // Not offered at the component itself, where going back would empty the stack.
    if (_pathStack.size() > 1) AddOwn("<--", [this] { SetTargetPrevious(); });
    Visit([this](Place place) {
        if (const Place object = Extensions::Follow(place)) AddButtonsOf(object);
    });
}

void TovakDebugMenu_SystemObject::AddButtonsOf(Place place) {
    const auto add = [this](const std::string& label, const auto& step) {
        // Each button carries its own path, one step longer than the current one: a list of three
        // gives "Element 0" to "Element 2".
        DataPath path = _pathStack.back();
        path.Add(step);
        AddOwn(label, [this, path] { SetTarget(path); });
    };
    if (Extensions::IsArrayOrList(*place.type))
        for (int i = 0; i < int(Extensions::GetArrayOrListSize(place)); ++i) add("Element " + ToText(i), i);
    else place.type->ForEachMember([&](const Member& member) { add(member.Name(), member.Name()); });
    // The cast from a bare address below is unchecked and holds only for a Referable, so the type
    // is tested first. The dynamic_cast then finds out whether the object offers buttons.
    if (!place.type->Is(TypeOf<Referable>())) return;
    if (auto* target = dynamic_cast<ITarget*>(static_cast<Referable*>(place.address)))
        target->OnRefreshButtons(
            [this](const Button& button) {
                AddButton(button);
                // Noted as well, so that the next refresh removes them with the others.
                _myButtons.push_back(button);
            },
            *this);
}

// ---- changing a value ----

namespace {

// What is one value, and no reference.
bool IsEditable(const Type& type) {
    using enum Type::Kind;
    const Type::Kind kind = type.GetKind();
    // A record counts as one value only if its type brings a function to read it.
    return kind == PRIMITIVE || kind == ENUMERATION || kind == TEXT || (kind == RECORD && type.Values().read);
}

// Writing may ask for names of objects; the editor has none to give.
struct NoNames : WriteContext {
    std::string NameOf(Referable&) override { return ""; }
};

std::string AsJson(Place place) {
    JsonWriter writer;
    NoNames names;
    WriteValue(*place.type, place.address, writer, names);
    return writer.Text();
}

}  // namespace

bool TovakDebugMenu_SystemObject::Write(const std::string& text) {
    Value value;
    Visit([&](Place place) {
        if (!IsEditable(*place.type)) return;
        try {
            const JsonNode::Ptr node = JsonNode::Parse(text);
            ReadContext context("The menu");
            // The text is read into this value first, and the real one is set only after all of it
            // was understood. Broken JSON leaves the result empty, which makes Write() return
            // false.
            Value made(*place.type, place.address);
            if (ReadValue(*place.type, made.Place().address, *node, context)) value = made;
        } catch (const JsonError&) {
        }
    });
    // A value that is not empty proves that Visit() found a root and a path, so back() and *_root
    // may be used here.
    return !value.IsNone() && DataPathExtensions::SetValue(_pathStack.back(), PlaceOf(*_root), value);
}

// Its members are not for files: they are read and written with operations.
static void DrawPose(Transform& transform) {
    const auto edit = [](const char* name, Vec3 value, float step, const auto& write) {
        ImGui::SetNextItemWidth(ImGui::GetWindowWidth() / 2);
        // ImGui edits the three floats from x on in a local value and reports a change, so the
        // setter runs only then. The step is per pixel: 20 pixels at 0.05 move by 1. Limits of 0
        // and 0 mean none.
        if (ImGui::DragFloat3(name, &value.x, step, 0, 0, "%.2f")) write(value);
    };
    edit("Position", transform.LocalPosition(), 0.05f, [&](Vec3 to) { transform.SetLocalPosition(to); });
    edit("Rotation", transform.LocalEuler(), 1, [&](Vec3 to) { transform.SetLocalEuler(to); });
    edit("Scale", transform.LocalScale(), 0.01f, [&](Vec3 to) { transform.SetLocalScale(to); });
}

void TovakDebugMenu_SystemObject::DrawEditor() {
    // The pose belongs to the transform as a whole, so it shows only while nothing inside it is
    // opened.
    if (const auto transform = _root.As<Transform>(); transform && _pathStack.size() == 1) DrawPose(*transform);
    bool isEditable = false;
    Visit([&](Place place) {
        isEditable = IsEditable(*place.type);
        // Until someone types, the field follows the live value; during typing it must not be
        // overwritten. Whether it is active is known only after drawing, so this uses the answer
        // of the previous frame.
        if (isEditable && !_isEditing) _edited = AsJson(place);
    });
    if (!isEditable) return;
    ImGui::SetNextItemWidth(ImGui::GetWindowWidth() / 2);
    const bool isEntered = ImGui::InputText("Enter changes it", &_edited, ImGuiInputTextFlags_EnterReturnsTrue);
    _isEditing = ImGui::IsItemActive();
    if (isEntered) {
        // The message below stays until an entry is accepted or the target changes.
        _isRefused = !Write(_edited);
        RefreshText();
    }
    if (_isRefused) ImGui::TextUnformatted("That does not fit here, or cannot be written.");
}
