namespace Skeln.UI;

/// <summary>The scroll area of every window. It reports its drags, and can share them with the area around it.</summary>
[Tag("scroll")]
public class SkelnScrollRect : ScrollArea
{
    /// <summary>Off: the nearest drag handler above gets each drag as well.</summary>
    public bool handleDrag = true;

    /// <summary>Called after the area has moved.</summary>
    public Action<PointerData>? onDrag, onEndDrag;

    public bool isDrag { get; private set; }

    public override void OnBeginDrag(PointerData data)
    {
        base.OnBeginDrag(data);
        isDrag = true;
        if (!handleDrag) PassOn(data, static (handler, data) => handler.OnBeginDrag(data));
    }

    public override void OnDrag(PointerData data)
    {
        base.OnDrag(data);
        isDrag = true;
        if (!handleDrag) PassOn(data, static (handler, data) => handler.OnDrag(data));
        onDrag?.Invoke(data);
    }

    public override void OnEndDrag(PointerData data)
    {
        base.OnEndDrag(data);
        isDrag = false;
        if (!handleDrag) PassOn(data, static (handler, data) => handler.OnEndDrag(data));
        onEndDrag?.Invoke(data);
    }

    void PassOn(PointerData data, Action<IDragHandler, PointerData> call) =>
        UIInput.Send<IDragHandler>(SceneObject.Parent, handler => call(handler, data));
}
