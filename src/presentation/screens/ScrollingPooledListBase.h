// Lists of any length that only keep the views of elements that are seen.
#pragma once

#include <vector>

#include "engine/core/InstancePool.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/interface/ScrollView.h"

namespace TovakEngine {

// All elements are equally long. What is not authored of viewport, content, scroll view and pool is made at creation.
class ScrollingPooledListBase : public Component {
    DESCRIBED(ScrollingPooledListBase)
public:
    // Knows the elements and shows each in the view it is given.
    class IOwner {
    public:
        virtual ~IOwner() = default;
        virtual int _pElementCount() const = 0;
        virtual void InitialiseElementUI(SceneObject& elementUI, int elementIdx) = 0;
        virtual void UninitialiseElementUI(SceneObject& elementUI, int elementIdx) = 0;
    };

    virtual int _pScrollAxis() const = 0;  // 0: to the right, 1: downwards

    void FullRefresh();
    void ManualRefresh() { FullRefresh(); }
    void FullReset();              // fills all views anew, too
    void OnElementCountChanged();  // elements that stay in view keep theirs as it is

    void SetListElementSize(float size);
    void SetViewportSize(float size);
    void SetActiveFirst(int index);
    void SetActiveCountTarget(int count);
    void ForEachActiveElement(const std::function<void(SceneObject& elementUI, int elementIdx)>& action) const;
    float GetElementPosition(int elementIdx) const;  // of its first edge within the content
    void FreeElementUI(SceneObject& elementUI);      // without telling the owner
    const Ref<ScrollView>& _pScrollRect() const { return _scrollRect; }
    float _pListElementSize() const { return _listElementSize; }

    void OnCreation() override;
    void OnActivation() override { FullRefresh(); }
    void EachFrame() override;

private:
    struct ActiveElementUI {
        Ref<SceneObject> _go;
        int _idx;
    };

    void CreateScrollView();
    RectangleTransform& CreateRectangle(const char* name, SceneObject& parent);
    void CreatePool();
    static void ShowElementUI(SceneObject& elementUI);
    static void HideElementUI(SceneObject& elementUI);

    void RefreshViewportSize();
    void RefreshContentSize();
    void RefreshActiveFirst();
    void RefreshActiveCount();
    void AllocateElementUIs();
    bool IsWanted(int elementIdx) const;  // it should have a view
    void Release(const ActiveElementUI& active);
    void PlaceElementUI(SceneObject& elementUI, int elementIdx) const;
    bool IsHorizontal() const { return _pScrollAxis() == 0; }
    float Pitch() const { return _listElementSize + _listElementSpacing; }  // from one element to the next

    Ref<IOwner> _owner;                       // authored
    Ref<SceneObject> _listElementUITemplate;  // authored: has a rectangle
    int _listElementUIPoolSize = 0;           // authored: what can be seen, twice the alloc padding, and one more
    Vec4 _listPadding;                        // authored, within the content: left, right, top, bottom
    float _listElementSpacing = 0;            // authored
    int _listElementAllocPadding = 0;         // authored: further elements with a view on each side
    int _maskSoftness = 0;                    // authored: units over which the list fades at its ends
    bool _setElementAnchoring = true;         // authored: views are as broad as the list
    Ref<RectangleTransform> _scrollRectTrans, _contentTrans;  // authored, optional
    Ref<ScrollView> _scrollRect;                              // authored, optional
    Ref<InstancePool> _listElementUIPool;                     // authored, optional

    std::vector<ActiveElementUI> _activeElementUIs;
    float _viewportSize = 0, _listElementSize = 0;
    int _activeElementFirst = 0;  // -1 without elements
    int _activeElementCountTarget = 0;
};

class HorizontalScrollingPooledList : public ScrollingPooledListBase {
    DESCRIBED(HorizontalScrollingPooledList)
public:
    int _pScrollAxis() const override { return 0; }
};

class VerticalScrollingPooledList : public ScrollingPooledListBase {
    DESCRIBED(VerticalScrollingPooledList)
public:
    int _pScrollAxis() const override { return 1; }
};

}  // namespace TovakEngine
