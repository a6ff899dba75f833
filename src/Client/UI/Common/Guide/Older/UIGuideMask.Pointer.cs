namespace UI;

public sealed partial class UIGuideMask
{
    readonly List<SceneObject> hits = [];
    bool blockClick, blockMaskClick;

    /// <summary>Raised with the key of the frame that was clicked.</summary>
    public static event Action<string>? TargetClickEvent;
    public static event Action? MaskClickEvent;

    /// <summary>Sets whether to block clicks on what is below.</summary>
    public static void SetBlockClick(bool blockClick) => I.blockClick = blockClick;

    void BindMask(SceneObject mask)
    {
        var listener = EventTriggerListener.Get(mask);
        listener.onDown = (_, pointer) => PassEvent<IPressHandler>(pointer, below => below.OnPointerDown(pointer));
        listener.onUp = (_, pointer) => PassEvent<IPressHandler>(pointer, below => below.OnPointerUp(pointer));
        listener.onBeginDrag = (_, pointer) => ForwardDrag(pointer, below => below.OnBeginDrag(pointer));
        listener.onDrag = (_, pointer) => ForwardDrag(pointer, below => below.OnDrag(pointer));
        listener.onEndDrag = (_, pointer) => ForwardDrag(pointer, below => below.OnEndDrag(pointer));
        listener.onClick = (_, pointer) =>
        {
            ForwardUnlessBlocked<IClickHandler>(pointer, below => below.OnPointerClick(pointer));
            EventMgr.FireEvent(TEventType.GuideMaskClick);
            MaskClickEvent?.Invoke();
        };
    }

    void BindFrame(SceneObject frame, string key, bool hideOnClick)
    {
        var listener = EventTriggerListener.Get(frame);
        listener.onDown = (_, pointer) => ForwardUnlessBlocked<IPressHandler>(pointer, below => below.OnPointerDown(pointer));
        listener.onUp = (_, pointer) => ForwardUnlessBlocked<IPressHandler>(pointer, below => below.OnPointerUp(pointer));
        listener.onClick = (_, pointer) =>
        {
            ForwardUnlessBlocked<IClickHandler>(pointer, below => below.OnPointerClick(pointer));
            if (hideOnClick) RemoveRect(key);
            EventMgr.FireEvent(TEventType.GuideTargetClick, key);
            TargetClickEvent?.Invoke(key);
        };
    }

    void OnGuideMaskClick()
    {
        if (blockMaskClick) return;

        RemoveAllRect();
        CheckHide();
    }

    void ForwardDrag(PointerData pointer, Action<IDragHandler> call)
    {
        PassEvent(pointer, call);
        EventMgr.FireEvent(TEventType.GuideMaskClick);
    }

    void ForwardUnlessBlocked<T>(PointerData pointer, Action<T> call) where T : class
    {
        if (!blockClick) PassEvent(pointer, call);
    }

    void PassEvent<T>(PointerData pointer, Action<T> call) where T : class
    {
        hits.Clear();
        UIInput.FindHits(pointer.Position, hits);
        Receivers.Send(hits.Find(hit => hit.FindAbove<Canvas>()?.Root != canvas), call);
    }
}
