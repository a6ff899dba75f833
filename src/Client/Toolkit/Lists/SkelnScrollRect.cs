namespace Skeln.UI;

/// <summary>The scroll area of every window. It reports its drags, and can share them with the area around it.</summary>
[Tag("scroll")]
public class SkelnScrollRect : ScrollArea
{
    /// <summary>When off, the nearest drag handler above gets each drag as well.</summary>
    public bool handleDrag = true;

    /// <summary>Called after the area has moved.</summary>
    public Action<PointerData>? onDrag, onEndDrag;

    PointerData? drag;

    public bool isDrag => drag != null;

    public override void OnBeginDrag(PointerData data)
    {
        base.OnBeginDrag(data);
        drag = data;
        if (!handleDrag) PassOn(data, static (handler, data) => handler.OnBeginDrag(data));
    }

    public override void OnDrag(PointerData data)
    {
        base.OnDrag(data);
        if (!handleDrag) PassOn(data, static (handler, data) => handler.OnDrag(data));
        onDrag?.Invoke(data);
    }

    public override void OnEndDrag(PointerData data)
    {
        base.OnEndDrag(data);
        drag = null;
        if (!handleDrag) PassOn(data, static (handler, data) => handler.OnEndDrag(data));
        onEndDrag?.Invoke(data);
    }

    /// <summary>The wheel moves one area only: of two that share their drags the outer one, unless it is turned sideways.</summary>
    public override void OnScroll(PointerData data)
    {
        bool shared = !handleDrag && data.Scroll.Y != 0;
        if (!shared || !UIInput.Scroll(SceneObject.Parent, data)) base.OnScroll(data);
    }

    /// <summary>A hidden area never hears the release, and the one around it would go on waiting.</summary>
    protected override void OnDisable()
    {
        if (drag != null) OnEndDrag(drag);
    }

    void PassOn(PointerData data, Action<IDragHandler, PointerData> call) =>
        Receivers.Send<IDragHandler>(SceneObject.Parent, handler => call(handler, data));
}
