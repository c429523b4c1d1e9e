// Pages that look into the running game: the tree of objects, and every member of a component.
#pragma once

#include "debug/menu/TovakDebugMenu.h"
#include "engine/data/DataPath.h"
#include "runtime/core/SceneObject.h"

// Any object by the descriptions of types; what is one value can be changed.
class TovakDebugMenu_SystemObject : public TovakDebugMenu {
public:
    // Implemented by what has buttons of its own to offer here.
    class ITarget {
    public:
        virtual ~ITarget() = default;
        using AddButton = std::function<void(const Button&)>;
        virtual void OnRefreshButtons(const AddButton& addButton, TovakDebugMenu& page) = 0;
    };

    explicit TovakDebugMenu_SystemObject(const std::string& menuName);

    void Reset();
    void SetTarget(const std::string& name, Referable& root);  // begins anew
    void SetTarget(const DataPath& path);                      // within it
    void SetTargetPrevious();

    std::string _pCurrentPath() const;
    std::string GetInfoText() const;
    // As a JSON text: 12, "Bess", [0, 1.5, 0], "BRIG". False when that does not fit, or cannot be written.
    bool Write(const std::string& text);

private:
    void OnTargetChanged();
    void RefreshButtons();
    void AddButtonsOf(Place place);
    void DrawEditor();
    void Visit(const std::function<void(Place)>& visit) const;
    template <class... Args>
    void AddOwn(Args&&... args) {
        _myButtons.push_back(Add(std::forward<Args>(args)...));
    }

    std::string _rootName;
    Ref<Referable> _root;
    std::vector<DataPath> _pathStack;
    std::vector<Button> _myButtons;
    std::string _edited;
    bool _isEditing = false, _isRefused = false;
};

class TovakDebugMenu_SceneHierarchy : public TovakDebugMenu {
public:
    // Browsing goes up to that object; without one to the roots of all scenes.
    explicit TovakDebugMenu_SceneHierarchy(const std::string& menuName, const Ref<SceneObject>& root = nullptr);

    Ref<SceneObject> _pCurrObj() const { return _currObj; }
    void SetCurrentObject(const Ref<SceneObject>& object);
    void ViewComponent(Component& component);
    static std::string GetActiveStateButtonLabel(const Ref<SceneObject>& object);

protected:
    void OnPreShow() override { OnCurrentObjectChanged(); }

private:
    void OnCurrentObjectChanged();
    void RefreshButtons();
    void AddButtonsOf(SceneObject& object);
    void GoUp();
    template <class... Args>
    void AddOwn(Args&&... args) {
        _myButtons.push_back(Add(std::forward<Args>(args)...));
    }

    std::string _menuName;
    Ref<SceneObject> _rootObj, _currObj;
    std::vector<Button> _myButtons;
    std::shared_ptr<TovakDebugMenu_SystemObject> _componentMenu;
};
