namespace Skeln.UI;

/// <summary>A scroll area that reports its drags and can share them with the area around it.</summary>
[Tag("scroll")]
public class SkelnScrollRect : ScrollArea
{
    /// <summary>If false, the nearest drag handler above also gets each drag.</summary>
    public bool handleDrag = true;

    /// <summary>Called after the area itself has handled the event.</summary>
    public Action<PointerData>? onDrag, onEndDrag;

    PointerData? drag;

    public bool isDrag => drag != null;

    public override void OnBeginDrag(PointerData data)
    {
        base.OnBeginDrag(data);
        drag = data;
        if (!handleDrag) ForwardDrag(data, static (handler, data) => handler.OnBeginDrag(data));
    }

    public override void OnDrag(PointerData data)
    {
        base.OnDrag(data);
        if (!handleDrag) ForwardDrag(data, static (handler, data) => handler.OnDrag(data));
        onDrag?.Invoke(data);
    }

    public override void OnEndDrag(PointerData data)
    {
        base.OnEndDrag(data);
        drag = null;
        if (!handleDrag) ForwardDrag(data, static (handler, data) => handler.OnEndDrag(data));
        onEndDrag?.Invoke(data);
    }

    /// <summary>While drags are shared, vertical scrolling moves the area around this one instead, provided that it can scroll.</summary>
    public override void OnScroll(PointerData data)
    {
        bool shared = !handleDrag && data.Scroll.Y != 0;
        if (!shared || !UIInput.Scroll(SceneObject.Parent, data)) base.OnScroll(data);
    }

    /// <summary>Ends the drag, since a hidden area doesn't get the release event.</summary>
    protected override void OnDisable()
    {
        if (drag != null) OnEndDrag(drag);
    }

    void ForwardDrag(PointerData data, Action<IDragHandler, PointerData> call) =>
        Receivers.Send<IDragHandler>(SceneObject.Parent, handler => call(handler, data));
}
