// What another player or a bot sails with.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "ui/frontend/ScreenLayerLoadoutView_LoadoutObject.h"

class ScreenLayerLoadoutView : public ScreenBaseProject<ScreenLayerLoadoutView> {
    DESCRIBED(ScreenLayerLoadoutView)
public:
    void Configure(const Ref<UserData>& userData);
    static void ShowFor(const Ref<UserData>& userData);  // over what is there; nothing while it is still leaving

private:
    // Authored.
    Ref<Label> _txtTitle;
    Ref<ScreenLayerLoadoutView_LoadoutObject> _loadoutObjectCrew1, _loadoutObjectCrew2, _loadoutObjectShip;
    Ref<Label> _txtStatSpeed, _txtStatDamage, _txtStatHealth;
};
