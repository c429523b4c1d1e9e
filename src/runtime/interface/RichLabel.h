// Text with a few tags.
#pragma once

#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"

// Tags, which may hold each other: <color=#RRGGBB>, <color=white>, <link=id>, each with its end tag. Anything else shows
// as written.
class RichLabel : public Label {
    DESCRIBED(RichLabel)
public:
    static std::string Escape(const std::string& text);  // so that every letter shows, tags too
    // The link at a place of the screen, or none.
    std::optional<std::string> LinkAt(Vec2 point, const Camera* camera = nullptr) const;

protected:
    Shown Read(const std::string& text) const override;
};
