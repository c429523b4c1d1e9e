// Everything that belongs to a player's profile reads itself anew when a save slot has loaded.
#pragma once

#include <vector>

#include "runtime/core/Event.h"

class iReloadableObj {
public:
    virtual ~iReloadableObj() = default;
    virtual void ReloadData() = 0;
};

class ControllerDataReloader : public Referable {
public:
    static ControllerDataReloader& _pInstance();

    void RegisterObj(const Ref<iReloadableObj>& obj);  // for good
    void ReloadAllObjs();                              // in the order of registration

    Event<> _pOnDataReloaded;

private:
    ControllerDataReloader();

    std::vector<Ref<iReloadableObj>> _reloadableObjs;
};
