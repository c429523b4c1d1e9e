// A page with the marked members of an object, which can be changed there, and places to keep their values in.
#pragma once

#include "debug/expose/ExposeImmediateUI.h"
#include "debug/menu/TovakDebugMenu.h"
#include "engine/data/ExposePrefs.h"
#include "runtime/files/Preferences.h"

// T marks the members that are shown; those marked with ExposePrefs::Attribute are kept. Place "0" holds what they were
// when the page was made. The place that was used last is loaded when the page is made again.
template <class T>
class ExposeDebugMenu : public TovakDebugMenu {
public:
    using GetObject = std::function<Place()>;

    // Without a key, or with a count of 0, nothing is kept.
    ExposeDebugMenu(const std::string& objectName, GetObject getObject, std::string objectKey = "",
                    int saveSlotCount = 0)
        : TovakDebugMenu(objectName),
          _objectName(objectName),
          _objectKey(std::move(objectKey)),
          _getObject(std::move(getObject)) {
        AddInfoAreaFunction([this](const Rect&) { InfoAreaFunction(); });
        if (saveSlotCount <= 0 || _objectKey.empty()) return;
        SaveObjectData("0", false);
        Add("Restore", [this] { LoadObjectData("0", true); });
        if (Preferences::Has(_pLastSlotKey())) LoadObjectData(Preferences::GetText(_pLastSlotKey()), false);
        for (int slot = 0; slot < saveSlotCount; ++slot) AddSlotMenu(slot);
    }

    std::string _pLastSlotKey() const { return "EXDM_" + _objectKey + "_SLOT"; }
    std::string GetSlotKey(const std::string& slotId) const { return _objectKey + "_" + slotId; }
    void LoadObjectData(const std::string& slotId, bool isUserLoad) {
        ExposePrefs::LoadObject(GetSlotKey(slotId), _getObject());
        if (isUserLoad) Preferences::SetText(_pLastSlotKey(), slotId);
    }
    void SaveObjectData(const std::string& slotId, bool isUserSave) {
        ExposePrefs::SaveObject(GetSlotKey(slotId), _getObject());
        if (isUserSave) Preferences::SetText(_pLastSlotKey(), slotId);
    }

private:
    void InfoAreaFunction() const { ExposeImmediateUI::BuildObjectUI<T>(_objectName, _getObject()); }

    void AddSlotMenu(int slotIndex) {
        const std::string id = ToText(slotIndex + 1);
        const auto page = std::make_shared<TovakDebugMenu>("Slot " + id);
        page->AddInfoAreaFunction([this](const Rect&) { InfoAreaFunction(); });
        page->Add("LOAD", [this, id] { LoadObjectData(id, true); });
        page->Add("SAVE", [this, id] { SaveObjectData(id, true); });
        Add(page);
    }

    std::string _objectName, _objectKey;
    GetObject _getObject;
};
