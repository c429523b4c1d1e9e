// A screen that lists marked members of objects, each in a row where it can be changed.
#pragma once

#include "engine/data/ExposeUI.h"
#include "presentation/screens/ScreenBase.h"
#include "presentation/screens/ScrollingPooledListBase.h"

namespace TovakEngine {

// Derive from it to choose the objects and the markers.
class ExposeScreenBase : public ScreenBase, public ScrollingPooledListBase::IOwner {
    DESCRIBED(ExposeScreenBase)
public:
    int _pElementCount() const override { return int(_entries.size()); }
    void InitialiseElementUI(SceneObject& elementUI, int elementIdx) override;
    void UninitialiseElementUI(SceneObject& elementUI, int elementIdx) override;

protected:
    void ClearEntries() { _entries.clear(); }
    void BeginBuildEntries() { ClearEntries(); }
    template <class T>
    void BuildObjectEntries(const std::string& objectName, Place object) {
        ExposeUI::BuilderEvents builder;
        builder._pOnValueField = [this](const std::string& name, const ExposeUI::ObjectData& data) {
            _entries.push_back({name, data});
        };
        ExposeUI::BuildObjectUI<T>(objectName, object, builder);
    }
    void EndBuildEntries();

private:
    struct EntryData {
        std::string _rootObjectName;
        ExposeUI::ObjectData _fieldData;
    };

    Ref<ScrollingPooledListBase> _list;  // authored
    std::vector<EntryData> _entries;
};

class DefaultExposeScreen : public ExposeScreenBase {
    DESCRIBED(DefaultExposeScreen)
public:
    static const Ref<DefaultExposeScreen>& _pInstance() { return _instance; }  // the one registered last

    // An object of a known name takes the place of the one before.
    void AddRootObject(const std::string& name, const Ref<Referable>& object);
    int FindRootObjectByName(const std::string& name) const;  // -1: there is none
    void RemoveRootObject(const std::string& name);
    void OnClosePressed() { EndFlow(); }

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnExitScreen() override;

private:
    struct RootObject {
        std::string _name;
        Ref<Referable> _object;
    };

    static inline Ref<DefaultExposeScreen> _instance;
    std::vector<RootObject> _rootObjects;
};

}  // namespace TovakEngine
