/*
 * A tap is turned into the link under it, if there is one. The event's subscribers take it, or
 * else the virtual OnHandleLink, which ends at the static override or the browser.
 */
#include "presentation/screens/HyperlinkHandler.h"

#include "presentation/screens/ScreenFacade.h"
#include "runtime/picture/Device.h"

namespace TovakEngine {

DESCRIBE(HyperlinkHandler, Component, _uiCameraOverride)

const Ref<RichLabel>& HyperlinkHandler::_pTmpro() {
    // Looked up at the first use and then kept; while none is found, each call looks again.
    if (!_tmpro) _tmpro = Object().Get<RichLabel>();
    return _tmpro;
}

Ref<Camera> HyperlinkHandler::_pCamera() const {
    if (_uiCameraOverride) return _uiCameraOverride;
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    return screens ? screens->_pMainUICamera() : nullptr;
}

void HyperlinkHandler::OnPointerClick(const PointerData& pointer) {
    if (const auto link = _pTmpro()->LinkAt(pointer.position, _pCamera().Get())) HandleLink(*link);
}

void HyperlinkHandler::HandleLink(const std::string& link) {
    if (_OnHandleLink.IsEmpty()) OnHandleLink(link);
    else _OnHandleLink(link);
}

void HyperlinkHandler::DefaultHandleLink(const std::string& link) {
    if (_sOpenUrlOverride) _sOpenUrlOverride(link);
    else Device::OpenUrl(link);
}

}  // namespace TovakEngine
