// A thing in a scene: a name, a place in the tree of objects, and components.
#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Transform.h"

class Scene;

class SceneObject final : public Referable {
    DESCRIBED(SceneObject)
public:
    // Active, at its parent's place.
    static SceneObject& Create(std::string name, SceneObject* parent = nullptr);
    SceneObject(const SceneObject&) = delete;
    SceneObject& operator=(const SceneObject&) = delete;
    ~SceneObject() override;

    std::string Name;  // any text, not unique
    std::string Tag;
    int Layer = 0;  // of this object only; masks use Layer & 31

    // Above 0, rises with creation, never given twice in a run.
    int Id() const { return _id; }

    bool IsActiveSelf() const { return _isActiveSelf; }
    bool IsActive() const { return _isActive; }  // with all parents
    // Runs the hooks of everything that starts or stops running before it returns.
    void SetActive(bool active);
    bool IsDoomed() const { return _isDoomed; }  // marked for destruction
    // False for object templates, which no hook, search or query reaches.
    bool IsInScene() const { return _scene != nullptr; }

    Transform& transform() const { return *_transform; }
    SceneObject* Parent() const { return _transform->Parent() ? &_transform->Parent()->Object() : nullptr; }
    // Puts a transform of a derived class in place of the plain one, before anything refers to that.
    template <std::derived_from<Transform> T>
    T& UseTransform() {
        return static_cast<T&>(ReplaceTransform(std::make_unique<T>(), TypeOf<T>()));
    }

    // In an active object the new component's creation and activation run in here.
    template <std::derived_from<Component> T>
    T& Add() {
        return static_cast<T&>(Attach(std::make_unique<T>(), TypeOf<T>()));
    }
    Component* Add(const Type& type);  // none for what is no component that can be made

    // Searches by class, base or interface, in component order; what is marked for destruction is skipped.
    template <class T>
    T* Get() const;
    template <class T>
    std::vector<T*> GetAll() const;
    // The object itself first, then depth first in child order. A child that is switched off is skipped with all
    // below it unless inactive ones are wanted; the object asked is always searched.
    template <class T>
    T* GetBelow(bool inactive = false) const;
    template <class T>
    std::vector<T*> GetAllBelow(bool inactive = false) const;
    // On the object or the nearest parent, inactive ones too.
    template <class T>
    T* GetAbove() const;

    // Over all scenes and persistent objects, in scene order.
    template <class T>
    static T* Find(bool inactive = false);
    template <class T>
    static std::vector<T*> FindAll(bool inactive = false);
    static SceneObject* FindByName(std::string_view name);  // active ones

    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    // The n-th one of that class or a derived one, from 0.
    Component* NthComponent(const Type& type, size_t n) const;

    // It survives scene changes, with all below it, and leaves a parent that does not. What is taken out of such an
    // object keeps that.
    void KeepAcrossScenes();

private:
    friend class Cloner;
    friend class ObjectReader;
    friend class Scenes;
    friend Referable* CloneAny(Referable* source, SceneObject* parent, const Vec3* position, const Quat* rotation);
    friend class Transform;
    friend class World;

    // Outside all scenes, where no hook runs.
    explicit SceneObject(std::string name);
    Component& Attach(std::unique_ptr<Component> component, const Type& type);
    Component* Own(const Type& type);  // none for what is no component that can be made
    Component& Own(std::unique_ptr<Component> component, const Type& type);
    Transform& ReplaceTransform(std::unique_ptr<Transform> transform, const Type& type);
    std::unique_ptr<Component> Release(Component& component);
    // Below a parent, or as a root of the scene. Hooks don't run.
    void Join(Scene* scene, SceneObject* parent);
    void Leave();
    void MoveTo(Scene* scene);
    // Puts what was built outside into a scene, and runs its hooks.
    void EnterScene(SceneObject* parent, const Vec3* position, const Quat* rotation);
    static void EnterScene(const std::vector<SceneObject*>& roots, Scene& scene);
    void UpdateActivity();
    bool RefreshActivity();
    void MarkDoomed();
    void EndAllReferences();

    // Calls the function for each component, in the order of the searches, until it answers true.
    template <class F>
    bool VisitBelow(bool inactive, F&& function) const;
    template <class F>
    static bool VisitAll(bool inactive, F&& function);

    int _id;
    bool _isActiveSelf = true;
    bool _isActive = true;
    bool _isDoomed = false;
    Scene* _scene = nullptr;  // none for templates
    Transform* _transform;
    std::vector<std::unique_ptr<Component>> _components;  // the transform is the first
};

std::string ToText(const SceneObject& object);   // "Name (SceneObject)"
std::string ToText(const Component& component);  // "Name (Type)"
std::string ToText(const Referable* target);     // the same; empty for anything else

// Marks an object with all below it, or a component. Its last hooks run at the next destruction point of the frame;
// until then references still read it. None is ignored.
void Destroy(Referable* target);
template <class T>
void Destroy(const Ref<T>& target) {
    Destroy(dynamic_cast<Referable*>(target.Get()));
}
inline void Destroy(Referable& target) { Destroy(&target); }

// A copy of an object with all below it, described members as they are now; references into the source point into
// the copy. The source may be one of the object's components: then the answer is its counterpart. None when it fails.
template <class T>
T* Clone(T* source, SceneObject* parent = nullptr);
template <class T>
T* Clone(T* source, Vec3 position, Quat rotation, SceneObject* parent = nullptr);
template <class T>
T* Clone(const Ref<T>& source, auto... where) {
    return Clone(source.Get(), where...);
}

#include "runtime/core/SceneObject.inl"
