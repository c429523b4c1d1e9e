// What the developers' tools draw with: Dear ImGui over the game's picture, steered by the game's own input.
#pragma once

#include <string>

#include "engine/core/ControllerBase.h"
#include "runtime/core/Event.h"
#include "runtime/picture/Overlay.h"

struct ImFont;
class Texture;

//     ImmediateGui::Add({this, &MyTool::Draw});      from now on, in each frame, with ImGui's own functions
//     ImmediateGui::Remove({this, &MyTool::Draw});   without anybody who draws it costs nothing
class ImmediateGui : public ControllerBase<ImmediateGui> {
    DESCRIBED(ImmediateGui)
public:
    using Draw = Callback<void()>;
    enum class Letters { TEXT, TITLE, COUNT };

    static void Add(const Draw& draw);
    static void Remove(const Draw& draw);
    static float Scale();  // sizes are meant for a picture of 768 lines
    static ImFont* Font(Letters letters) { return _fonts[size_t(letters)]; }
    // A finger that scrolls lets go of no button.
    static bool IsDragging();
    // Lets the window that is being drawn follow the finger.
    static void ScrollByDragging();

    void AfterEachFrame() override;
    void OnDestruction() override;

private:
    void LoadFonts();
    void TakeInput() const;
    void TakePicture();
    void BlockGame(bool isBlocked);

    static inline Event<> _draw;
    static inline ImFont* _fonts[size_t(Letters::COUNT)]{};

    int _fontsForHeight = 0;
    bool _isBlocking = false;
    Ref<Texture> _letters;
    Overlay _overlay;
};
