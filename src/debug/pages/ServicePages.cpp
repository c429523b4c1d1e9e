/*
 * Builds debug menu pages for player preferences, remote config, localisation and streaming, and
 * registers each as a root page with TovakDebugMenuManager. Buttons and texts are given as
 * functions, so they ask the services when the menu calls them, not when the page is built. The
 * remote config page alone refills itself before it is shown; the others get their buttons once,
 * at registration. Pages::OfRequests registers nothing: it returns a page about one
 * BooleanStateRequests object and leaves its place in the menu to the caller.
 */
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "engine/core/BooleanStateRequests.h"
#include "online/config/RemoteConfigFacade.h"
#include "persistence/PlayerPrefsFacade.h"
#include "platform/streaming/VistrelFacade.h"
#include "platform/streaming/sdk/VistrelSdk.h"
#include "presentation/localisation/LocalisationFacade.h"

using namespace TovakEngine;

namespace {

void RegisterPreferences() {
    const auto page = std::make_shared<TovakDebugMenu>("PLAYER PREFS FACADE");
    // Serialising gives an optional; when it holds nothing, the page shows an empty text.
    page->AddInfoTextFunction([] { return PlayerPrefsFacade::SerializePlayerPrefs(true).value_or(""); }, true);
    page->Add("DUMP TO LOG", &PlayerPrefsFacade::DebugLogPlayerPrefs);
    page->Add("DUMP TO FILE", &PlayerPrefsFacade::DebugDumpPlayerPrefs);
    page->Add("DELETE ALL", &PlayerPrefsFacade::DeleteAll);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

DebugPage LanguagesPage() {
    const auto page = std::make_shared<TovakDebugMenu>("LANGUAGES");
    page->Add("System", [] { LocalisationFacade::Instance().ForceLanguage(""); });
    // The list is read once, while the page is built, so a language that becomes available later
    // gets no button. Each lambda copies its code, since the loop's reference is gone by the time
    // a button is pressed.
    for (const std::string& code : LocalisationFacade::Instance().availableLanguages())
        page->Add(code, [code] { LocalisationFacade::Instance().ForceLanguage(code); });
    return page;
}

void ShowNextDebugStrings() {
    using Type = LocalisationFacade::EDebugStringType;
    // A reference, so that the assignment below changes the static setting itself and not a local
    // copy.
    Type& shown = LocalisationFacade::DEBUG_STRING_TYPE;
    // Steps to the next enum value and wraps from CONST to NORMAL. This relies on CONST being the
    // last value and on the values having no gaps; one added after CONST would never be reached.
    shown = shown == Type::CONST ? Type::NORMAL : Type(int(shown) + 1);
}

void RegisterLanguages() {
    const auto page = std::make_shared<TovakDebugMenu>("LOCALISATION FACADE");
    // The label is a function too, so the button can name the type that is in use after each
    // press.
    page->Add([] { return ToText(LocalisationFacade::DEBUG_STRING_TYPE); }, &ShowNextDebugStrings);
    page->Add(LanguagesPage());
    page->AddInfoTextFunction([] { return "Lang: " + LocalisationFacade::Instance().language(); }, true);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

void RegisterStreaming() {
    const auto page = std::make_shared<TovakDebugMenu>("VISTREL");
    const auto text = []() -> std::string {
        // The page may be registered before the facade exists, so this is asked anew at each call,
        // ahead of the dereference below.
        if (!VistrelFacade::_pExists()) return "";
        const auto& facade = *VistrelFacade::_pInstance();
        return "profile=" + facade._pCurrentProfileId() + "\nlang=" + facade._pCurrentLanguage() +
               "\nhandle=" + facade._pCurrentHandle();
    };
    page->AddInfoTextFunction(text, true);
    page->Add("ShowVistrelMenu", [] { Vistrel::VistrelSdk::ShowVistrelMenu(3); });  // at the lower left
    page->Add("HideVistrelMenu", [] { Vistrel::VistrelSdk::HideVistrelMenu(); });
    // Both events refresh the text, so it follows a change of profile or language. They are given
    // a plain pointer, so the page has to live as long as they can fire.
    VistrelFacade::_OnLoggedInProfileChanged.Add(page.get(), &TovakDebugMenu::RefreshText);
    VistrelFacade::_OnCurrentLanguageChanged.Add(page.get(), &TovakDebugMenu::RefreshText);
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}

// ---- what comes from a server ----

using BaaS::RemoteConfigFacade;

// Its lists come after the start, and may change what there is to choose.
class RemoteConfigPage : public TovakDebugMenu {
public:
    RemoteConfigPage() : TovakDebugMenu("REMOTE CONFIG") { _pIsSingleColumn(true); }

protected:
    void OnPreShow() override {
        // Without this, each showing would add a second set of buttons to those of the last one.
        RemoveAllButtons();
        // Tell and the button functions dereference the instance without a check of their own;
        // they are added only past this line.
        if (!RemoteConfigFacade::_pExists()) return;
        AddInfoTextFunction(&RemoteConfigPage::Tell, true);
        Add("ForceUpdate", [] { RemoteConfigFacade::_pInstance()->DoForceUpdate(); });
        AddSwitch("config download", &RemoteConfigFacade::_pUsesRemoteConfig, &RemoteConfigFacade::SetUseRemoteConfig);
        AddSwitch("text download", &RemoteConfigFacade::_pUsesRemoteText, &RemoteConfigFacade::SetUseRemoteText);
        AddSwitch("segmentation", &RemoteConfigFacade::_pUsesSegmentation, &RemoteConfigFacade::SetUseSegmentation);
        Add("Forget segment", [] { RemoteConfigFacade::_pInstance()->ForgetCurrentSegmentId(); });
        const RemoteConfigFacade& facade = *RemoteConfigFacade::_pInstance();
        // The id is copied into the lambda, as the press comes long after the loop has ended.
        for (const std::string& id : facade.GetSegmentIds())
            Add("Set segment: " + id, [id] { RemoteConfigFacade::_pInstance()->SetCurrentSegmentId(id); });
        // Streams are offered only with valid stream data. Whatever must appear without it has to
        // be added above this return.
        if (!facade._pHasValidStreamData()) return;
        for (const std::string& id : facade.GetStreamIds())
            Add("Set stream: " + id, [id] { RemoteConfigFacade::_pInstance()->SetCurrentStreamId(id); });
    }

private:
    // Puts the stored and the current ids side by side, so that a difference between them can be
    // seen.
    static std::string Tell() {
        const RemoteConfigFacade& facade = *RemoteConfigFacade::_pInstance();
        return Format("Current stream ID: '{0}'\r\nCurrent version ID: {1} ({2})\r\nCurrent segment ID: '{3}' ('{4}')",
                      facade._pCurrentStreamId(), facade._pStoredVersionId(), facade._pCurrentVersionId(),
                      facade._pStoredSegmentId(), facade._pCurrentSegmentId());
    }
    // Makes one button from a getter and a setter. The label names what a press will do, not the
    // present state: while the getter gives true it reads "Disable text download", and a press
    // calls the setter with false. Only the pointer to the text is captured, so pass a literal or
    // something that outlives the page.
    void AddSwitch(const char* what, bool (RemoteConfigFacade::*isOn)() const, void (RemoteConfigFacade::*set)(bool)) {
        // The leading * binds tighter than .*, so the instance is dereferenced first and the
        // getter is then called on it.
        Add([=] { return ((*RemoteConfigFacade::_pInstance().*isOn)() ? "Disable " : "Enable ") + std::string(what); },
            [=] {
                RemoteConfigFacade& facade = *RemoteConfigFacade::_pInstance();
                (facade.*set)(!(facade.*isOn)());
            });
    }
};

}  // namespace

// LanguagesPage asks LocalisationFacade for its languages at once, so that facade must be usable
// by now; the remote config and streaming facades may still be absent.
void Pages::RegisterServices() {
    RegisterPreferences();
    TovakDebugMenuManager::RegisterRootDebugMenu(std::make_shared<RemoteConfigPage>());
    RegisterLanguages();
    RegisterStreaming();
}

// The page keeps a reference to the requests, which must therefore outlive it.
DebugPage Pages::OfRequests(const std::string& name, BooleanStateRequests& requests) {
    const auto page = std::make_shared<TovakDebugMenu>(name, true);
    const auto text = [&requests] {
        const bool desired = requests.GetDesiredState(true);
        bool current = desired;
        // The current state is inferred: it starts equal to the desired one and is flipped if
        // CheckState calls back. With true desired, a callback makes it false, and no callback
        // leaves it true.
        requests.CheckState([&](bool) { current = !desired; }, true);
        std::string lines = Format("Current State: {0}\nDesired State: {1}\nRequests:\n", current, desired);
        requests.ForEachStateRequest([&](const BooleanStateRequests::Source& source, int priority, bool state) {
            // The state is printed before the priority, the reverse of the order in which they
            // arrive.
            lines += Format("{0}: {1} ({2})\n", BooleanStateRequests::NameOf(source), state, priority);
        });
        return lines;
    };
    page->AddInfoTextFunction(text, false);
    page->Add("Reset State", [&requests] { requests.ResetState(); });
    return page;
}
