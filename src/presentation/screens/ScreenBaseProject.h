// Base of the game's own screens.
#pragma once

#include "platform/streaming/ProjectVistrelController.h"
#include "presentation/screens/ScreenBase.h"
#include "runtime/audio/AudioSource.h"

// What all of them share is ScreenBaseProject<>; each screen derives from the form with its own type:
//
//     class ScreenSettings : public ScreenBaseProject<ScreenSettings> { ... };
//
// and is reached as ScreenBaseProject<ScreenSettings>::_pInstance().
template <class T = void>
class ScreenBaseProject;

template <>
class ScreenBaseProject<void> : public ScreenBase {
    DESCRIBED(ScreenBaseProject<>)
public:
    // Named like the sounds that they play.
    enum class eGuiSounds {
        GUI_FORWARD = 0,
        GUI_BACK = 1,
        GUI_CONFIRM = 2,
        GUI_DECLINE = 3,
        GUI_ABILITY_READY = 4,
        GUI_ABILITY_USE = 5,
        GUI_TEXT_ENTRY = 6,
        GUI_EQUIP = 7,
        GUI_UNLOCK = 8,
        GUI_UPGRADE = 9,
        GUI_TILEPLACE = 10
    };

    using EVistrelButtonPosition = ProjectVistrelController::EVistrelButtonPosition;

    static Ref<AudioSource> PlayGuiSound(eGuiSounds sound, float delay = 0);
    static bool IsScreenOnTop(const Ref<ScreenBase>& screen);  // the facade's current screen
    virtual void GoBack();
    void OnBtnShowDevSettings();
    void OnBtnQuit();
    Vec2 _pMousePosition() const;  // in units of this screen
    EVistrelButtonPosition _pVistrelButtonPosition() const { return _vistrelButtonPosition; }

protected:
    // The top bar follows the latest showing screen that wants it; that one says what stands in it.
    virtual bool _pShowLayerFrontEndCommon() const { return false; }
    virtual bool _pDoConfigureScreenLayerFrontEndCommon() const { return true; }  // false: leaves the bar alone
    virtual void ConfigureLayerFrontEndCommon() {}

    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;

private:
    bool HandsOnTopBar() const;

    EVistrelButtonPosition _vistrelButtonPosition = EVistrelButtonPosition::NONE;  // authored
    static inline std::vector<Ref<ScreenBaseProject<>>> _activeScreensThatWantToShowScreenLayerFrontEndCommon;
};
DESCRIBE_ENUM(ScreenBaseProject<>::eGuiSounds, GUI_FORWARD, GUI_BACK, GUI_CONFIRM, GUI_DECLINE, GUI_ABILITY_READY,
              GUI_ABILITY_USE, GUI_TEXT_ENTRY, GUI_EQUIP, GUI_UNLOCK, GUI_UPGRADE, GUI_TILEPLACE)

template <class T>
class ScreenBaseProject : public ScreenBaseProject<> {
public:
    static const Ref<T>& _pInstance() { return _instance; }
    static void _pInstance(const Ref<T>& instance) { _instance = instance; }

protected:
    void OnRegisterScreen() override {
        ScreenBaseProject<>::OnRegisterScreen();
        _instance = static_cast<T*>(this);
    }

private:
    static inline Ref<T> _instance;  // reads none once that screen is gone

    DESCRIBE_TEMPLATE(ScreenBaseProject<T>, ScreenBaseProject<>)
};
