// Scene objects that code finds by name.
#pragma once

#include <map>
#include <string>

#include "runtime/core/SceneObject.h"

class SceneObjectReference : public Component {
    DESCRIBED(SceneObjectReference)
public:
    const std::string& _pName() const { return _nameOverride.empty() ? Object().Name : _nameOverride; }

    static SceneObject* FindSceneObject(const std::string& name);
    // The component it names, if that is a T, else the first T on its object.
    template <class T>
    static T* FindComponent(const std::string& name) {
        SceneObjectReference* const found = Find(name);
        if (!found) return nullptr;
        T* const named = dynamic_cast<T*>(found->_component.Get());
        return named ? named : found->Object().Get<T>();
    }
    // What it stands for: its component's type, else a scene object.
    static bool DoesReferenceMatchType(const SceneObjectReference& ref, const ::Type& type) {
        return ref.Stands().Is(type);
    }
    static bool DoesReferenceExactlyMatchType(const SceneObjectReference& ref, const ::Type& type) {
        return &ref.Stands() == &type;
    }

    void OnCreation() override;
    void OnDestruction() override;

private:
    static SceneObjectReference* Find(const std::string& name);
    const ::Type& Stands() const { return _component ? TypeOf(*_component) : TypeOf<SceneObject>(); }

    std::string _nameOverride;  // authored; else the object's name
    Ref<Component> _component;  // authored; may be none
    std::string _registeredName;
    static inline std::map<std::string, Ref<SceneObjectReference>> _sReferencesDict;
};
