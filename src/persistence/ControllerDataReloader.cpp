#include "persistence/ControllerDataReloader.h"

#include "engine/core/CollectionExtensions.h"
#include "persistence/SaveSlotFacade.h"

ControllerDataReloader& ControllerDataReloader::_pInstance() {
    static ControllerDataReloader& instance = *new ControllerDataReloader();
    return instance;
}

ControllerDataReloader::ControllerDataReloader() {
    TovakEngine::SaveSlotFacade::_OnCurrentSlotLoaded.Add(this, &ControllerDataReloader::ReloadAllObjs);
}

void ControllerDataReloader::RegisterObj(const Ref<iReloadableObj>& obj) {
    if (!CollectionExtensions::Contains(_reloadableObjs, obj)) _reloadableObjs.push_back(obj);
}

void ControllerDataReloader::ReloadAllObjs() {
    CollectionExtensions::ForEach(_reloadableObjs, [](const Ref<iReloadableObj> obj) {
        if (obj) obj->ReloadData();
    });
    _pOnDataReloaded();
}
