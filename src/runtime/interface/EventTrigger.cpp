/*
 * Reports a pointer hook as handled only when handlers are bound to it. The class overrides all
 * seven hooks, so overriding alone would not tell.
 */
#include "runtime/interface/EventTrigger.h"

DESCRIBE(EventTrigger, Component, _down, _up, _exit, _click, _dragBegin, _drag, _dragEnd)

bool EventTrigger::Handles(Hook hook) const {
    switch (hook) {
        case Hook::OnPointerDown: return !_down.IsEmpty();
        case Hook::OnPointerUp: return !_up.IsEmpty();
        case Hook::OnPointerExit: return !_exit.IsEmpty();
        case Hook::OnPointerClick: return !_click.IsEmpty();
        case Hook::OnDragBegin: return !_dragBegin.IsEmpty();
        // Handlers for the beginning or end of a drag are enough to count as handling the drag
        // itself, even when _drag is empty.
        case Hook::OnDrag: return !_drag.IsEmpty() || !_dragBegin.IsEmpty() || !_dragEnd.IsEmpty();
        case Hook::OnDragEnd: return !_dragEnd.IsEmpty();
        default: return Overrides(hook);
    }
}
