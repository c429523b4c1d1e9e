/*
 * Loads scenes behind a loading screen in two ways, and converts between screen pixels and
 * interface units. One way waits until the loading screen has arrived, then loads or parks the
 * load in _heldLoad, which EachFrame checks for release or time-out. The other starts the load
 * right after asking for the loading screen, and OnSceneLoadComplete then shows the screen
 * remembered in the instance. The static methods share that one instance, so there is a single
 * held load and a single remembered screen.
 */
#include "presentation/screens/ScreenHelper.h"

#include <limits>

#include "engine/core/DefaultSceneLoader.h"
#include "net/NetworkConnectionManager.h"
#include "net/UserData.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Screen.h"

DESCRIBE(ScreenHelper, Component)

namespace {

void LogInfo(const std::string& text) { Log::Info("ScreenManager - " + text); }
// The result is false so that a check can end in "|| Refuse(...)" and both log and fail.
bool Refuse(const std::string& problem) {
    Log::Error("ScreenManager - " + problem);
    return false;
}

}  // namespace

void ScreenHelper::CloseIfShowing(const Ref<ScreenBase>& popup) {
    if (popup && popup->_pIsShowing()) popup->EndFlow();
}

// ---- scene changes ----

bool ScreenHelper::HasFacade() {
    return Facades<ScreenFacade>::Instance() || Refuse("no screen facade, can not show loading screen to load level");
}

bool ScreenHelper::CanLoad(const std::string& sceneToLoad) {
    return DefaultSceneLoader::IsInBuildSettings(sceneToLoad) ||
           Refuse("scene name invalid, Scene load request ignored");
}

void ScreenHelper::LoadScene(const std::string& sceneToLoad, Action onComplete) {
    _pInstance()->_heldLoad.reset();  // it would come after the newer one
    DefaultSceneLoader::LoadLevel(sceneToLoad, true, false, true, std::move(onComplete), true);
}

void ScreenHelper::ShowLoadingScreenAndLoadScene(const std::string& sceneToLoad, Action onLoadingScreenShown,
                                                 bool holdOnLoading, bool doTimeOut) {
    LogInfo("Request To Show Loading Screen and Load Scene Recieved: " + sceneToLoad + ", No screen on load defined.");
    if (!HasFacade() || !CanLoad(sceneToLoad)) return;
    Facades<ScreenFacade>::Instance()->ShowScreen("ScreenLoadingGeneric", false, true, [=] {
        // Runs before the hold is set, so a ReadyToLoad from inside this callback does not release
        // this load; it has to come later.
        onLoadingScreenShown();
        if (holdOnLoading) _pInstance()->HoldLoad(sceneToLoad, doTimeOut);
        else LoadScene(sceneToLoad);
    });
}

void ScreenHelper::DisconnectAndLoadTitle(Action onLoadingScreenShown) {
    if (const auto& line = NetworkConnectionManager::_pInstance()) line->DisconnectFromServer();
    ShowLoadingScreenAndLoadScene(GameData::_pInstance()->GetTitleSceneToLoad(), std::move(onLoadingScreenShown));
}

void ScreenHelper::HoldLoad(const std::string& sceneToLoad, bool doTimeOut) {
    // Replaces an earlier hold and starts its waiting time at 0. Without a time-out the limit is
    // infinity, which no waiting time exceeds, so only ReadyToLoad lets the load go on.
    _heldLoad = {sceneToLoad, doTimeOut ? TIMEOUT_TIME : std::numeric_limits<float>::infinity()};
}
void ScreenHelper::ReadyToLoad() {
    if (_heldLoad) _heldLoad->isReleased = true;
}

void ScreenHelper::EachFrame() {
    if (!_heldLoad || !Facades<ScreenFacade>::Instance()) return;
    _heldLoad->waited += Time::Delta();
    // The limit must be exceeded, not just reached: with frames of 0.5 s and a limit of 4 s, the
    // eighth frame gives 4.0 and the load starts in the ninth, at 4.5. The scene name is copied
    // because LoadScene takes a reference and first resets _heldLoad, which destroys the original
    // string.
    if (_heldLoad->isReleased || _heldLoad->waited > _heldLoad->longestWait)
        LoadScene(std::string(_heldLoad->scene));  // which forgets it
}

void ScreenHelper::ShowLoadingScreenLoadSceneAndShowScreen(const std::string& sceneToLoad,
                                                           const std::string& screenOnComplete, Action onScreenShown,
                                                           const std::string& loadingScreenName) {
    LogInfo("Request To Show Loading Screen and Load Scene Recieved: " + sceneToLoad +
            ", Screen on finish: " + screenOnComplete);
    if (!HasFacade()) return;
    ScreenFacade& facade = *Facades<ScreenFacade>::Instance();
    // The checks come before any change, so a refused request leaves the remembered screen and the
    // display as they were.
    if (screenOnComplete.empty() || !facade.FindScreen(screenOnComplete)) {
        Refuse("screen on complete not known by screen facade, Scene load request ignored");
        return;
    }
    if (!CanLoad(sceneToLoad)) return;
    const Ref<ScreenHelper> helper = _pInstance();
    // Stored before the load starts, because OnSceneLoadComplete reads both fields. A second
    // request before then replaces them.
    helper->_screenOnSceneLoadComplete = screenOnComplete;
    helper->_OnScreenShown = std::move(onScreenShown);
    facade.ShowScreen(loadingScreenName);
    LoadScene(sceneToLoad, {helper, &ScreenHelper::OnSceneLoadComplete});
}

void ScreenHelper::OnSceneLoadComplete() {
    LogInfo("Scene Load Complete, attempting to show screen: " + _screenOnSceneLoadComplete);
    if (const auto& facade = Facades<ScreenFacade>::Instance())
        facade->ShowScreen(_screenOnSceneLoadComplete, false, true, _OnScreenShown);
}

// ---- places ----

float ScreenHelper::_pScreenSpace2UISpace() {
    const auto& facade = Facades<ScreenFacade>::Instance();
    const auto* canvas = facade && facade->_pMainCanvas()
                             ? dynamic_cast<const RectangleTransform*>(&facade->_pMainCanvas()->transform())
                             : nullptr;
    // A canvas 1080 units high on a screen of 2160 pixels gives 0.5 units for a pixel. Without a
    // facade or a canvas of that type, a pixel counts as one unit.
    return canvas ? canvas->GetRect().height / float(Screen::Height()) : 1;
}

Vec2 ScreenHelper::WorldToUISpace(const Camera& camera, Vec3 worldPoint, const Transform& uiElement) {
    const Vec3 point = camera.WorldToScreen(worldPoint);
    const Vec2 onScreen{point.x, point.y};
    // Both coordinates change sign when the depth is negative: (300, 200) becomes (-300, -200)
    // before the conversion.
    return ScreenSpace2UIElementSpace(point.z < 0 ? -onScreen : onScreen, uiElement);
}

void ScreenHelper::SetAbilityIconFromLoadoutObjectType(const Ref<Image>& imageForIcon, eLoadOutObject loadoutObject,
                                                       const Ref<UserData>& userData) {
    if (!imageForIcon || !userData) return;
    const Ref<LoadoutObject> object = userData->GetLoadoutDataInstance(loadoutObject);
    if (!object) return;
    if (const auto ability = GameData::_pInstance()->GetAbilityDataByInternalId(object->_pAbility()))
        imageForIcon->SetSprite(ability->_pIcon());
}
