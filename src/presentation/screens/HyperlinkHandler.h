// Links in texts that can be tapped.
#pragma once

#include "runtime/core/Event.h"
#include "runtime/interface/PointerData.h"
#include "runtime/interface/RichLabel.h"

namespace TovakEngine {

// Stands beside a rich label that takes hits. A tapped link goes to the handlers; without any, to OnHandleLink.
class HyperlinkHandler : public Component {
    DESCRIBED(HyperlinkHandler)
public:
    using OpenURLFunction = Callback<void(const std::string&)>;

    Event<const std::string&> _OnHandleLink;
    // Opens links for all handlers, in place of the browser; none: the browser again.
    static void SetOpenURLFunction(OpenURLFunction openUrlFunc) { _sOpenUrlOverride = std::move(openUrlFunc); }

    void OnPointerClick(const PointerData& pointer) override;
    void HandleLink(const std::string& link);
    const Ref<RichLabel>& _pTmpro();
    Ref<Camera> _pCamera() const;

protected:
    virtual void OnHandleLink(const std::string& link) { DefaultHandleLink(link); }
    static void DefaultHandleLink(const std::string& link);

private:
    Ref<RichLabel> _tmpro;
    Ref<Camera> _uiCameraOverride;  // authored; by default that of all screens
    static inline OpenURLFunction _sOpenUrlOverride;
};

}  // namespace TovakEngine
