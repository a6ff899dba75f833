namespace UI;

/// <summary>Passes drags on this object to a scroll area, as if they had started there.</summary>
public sealed class UIDragScrollView : Component
{
    public SkelnScrollRect? esv;

    protected override void OnStart()
    {
        if (esv == null) return;

        var listener = EventTriggerListener.Get(SceneObject);
        listener.onBeginDrag += (_, data) => esv.OnBeginDrag(data);
        listener.onDrag += (_, data) => esv.OnDrag(data);
        listener.onEndDrag += (_, data) => esv.OnEndDrag(data);
    }
}
