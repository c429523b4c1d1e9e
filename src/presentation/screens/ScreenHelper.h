// Scene changes behind a loading screen, and places of the interface.
#pragma once

#include <optional>
#include <string>

#include "engine/core/ControllerBase.h"
#include "engine/core/ViewExtensions.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/RayCaster.h"

class ScreenBase;
class UserData;
enum class eLoadOutObject;

// The component itself keeps a load that is held.
class ScreenHelper : public ControllerBase<ScreenHelper> {
    DESCRIBED(ScreenHelper)
public:
    using Action = Callback<void()>;
    static constexpr float TIMEOUT_TIME = 4;  // seconds

    static const Ref<ScreenHelper>& _pInstance() { return MakeInstance("ScreenHelper"); }

    static void CloseIfShowing(const Ref<ScreenBase>& popup);  // none: nothing

    // ---- scene changes ----

    // The scene loads once "ScreenLoadingGeneric" has arrived; with a hold, not before ReadyToLoad, or with a time-out
    // at the latest TIMEOUT_TIME later.
    static void ShowLoadingScreenAndLoadScene(const std::string& sceneToLoad, Action onLoadingScreenShown = nullptr,
                                              bool holdOnLoading = false, bool doTimeOut = true);
    // Off the line first, when there is one.
    static void DisconnectAndLoadTitle(Action onLoadingScreenShown = nullptr);
    void HoldLoad(const std::string& sceneToLoad, bool doTimeOut);
    void ReadyToLoad();  // the held load goes on, if there is one
    // Another screen than the scene's own one follows; the loading screen is any, or none.
    static void ShowLoadingScreenLoadSceneAndShowScreen(const std::string& sceneToLoad,
                                                        const std::string& screenOnComplete,
                                                        Action onScreenShown = nullptr,
                                                        const std::string& loadingScreenName = "");
    void OnSceneLoadComplete();

    // ---- places: pixels of the screen, and the own space of an element ----

    static float _pScreenSpace2UISpace();  // units of the interface for a pixel
    static Vec2 ScreenSpace2UIElementSpace(Vec2 screenPoint, const Transform& uiElement) {
        return Extensions::ScreenToLocalUISpace(uiElement, {screenPoint.x, screenPoint.y, 0});
    }
    static Vec2 UIElementSpace2ScreenSpace(Vec2 uiElementSpacePos, const Transform& uiElement) {
        return Extensions::LocalUIToScreenSpace(uiElement, uiElementSpacePos);
    }
    // What lies behind the camera is mirrored, so that pointers to it point the other way.
    static Vec2 WorldToUISpace(const Camera& camera, Vec3 worldPoint, const Transform& uiElement);
    // Of the frontmost object there that has one.
    template <class T>
    static Ref<T> GetUIComponentUnderPoint(Vec2 screenSpacePoint) {
        for (const RayCaster::Hit& hit : RayCaster::Cast(screenSpacePoint))
            if (T* found = hit.object->template Get<T>()) return found;
        return nullptr;
    }

    // The ability that comes with what stands in that slot; unchanged when there is none.
    static void SetAbilityIconFromLoadoutObjectType(const Ref<Image>& imageForIcon, eLoadOutObject loadoutObject,
                                                    const Ref<UserData>& userData);

    void EachFrame() override;

private:
    static bool CanLoad(const std::string& sceneToLoad);
    static bool HasFacade();
    static void LoadScene(const std::string& sceneToLoad, Action onComplete = nullptr);

    struct HeldLoad {
        std::string scene;
        float longestWait, waited = 0;  // seconds
        bool isReleased = false;
    };
    std::optional<HeldLoad> _heldLoad;
    std::string _screenOnSceneLoadComplete;
    Action _OnScreenShown;
};
