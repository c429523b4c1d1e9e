#include "debug/screens/DevScreens.h"

#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Resources.h"

static void Make(ScreenFacade& screens) {
    screens.BeginRegisteringScreens();
    for (const std::string& path : Resources::TemplatesBelow("Debug/Screens"))
        screens.LoadScreenTemplate(Resources::Load<ScreenBase>(path));
    screens.EndRegisteringScreens();
}

void DevScreens::Show(const std::string& name) {
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    if (!screens) return;
    if (!screens->FindScreen(name)) Make(*screens);
    screens->ShowScreen(name, false, true);
}
