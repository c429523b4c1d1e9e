/*
 * Finds debug screens by name and, when one is missing, has the screen facade load each template
 * below "Debug/Screens" before looking again.
 */
#include "debug/screens/DevScreens.h"

#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Resources.h"

static void Make(ScreenFacade& screens) {
    screens.BeginRegisteringScreens();
    for (const std::string& path : Resources::TemplatesBelow("Debug/Screens"))
        screens.LoadScreenTemplate(Resources::Load<ScreenBase>(path));
    screens.EndRegisteringScreens();
}

Ref<ScreenBase> DevScreens::Find(const std::string& name) {
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    // A screen that is already known causes no loading. Without a facade the result is null.
    if (screens && !screens->FindScreen(name)) Make(*screens);
    return screens ? screens->FindScreen(name) : nullptr;
}
void DevScreens::Show(const std::string& name) {
    if (const Ref<ScreenBase> screen = Find(name)) Facades<ScreenFacade>::Instance()->ShowScreen(screen);
}
