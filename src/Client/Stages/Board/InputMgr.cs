namespace Dizi;

/// <summary>Forwards the player's gestures to the board.</summary>
public sealed class InputMgr : SessionIns<InputMgr>
{
    public SynthesisController SynthesisCtrl { get; } = new();

    public void Init()
    {
        Dispose();
        Gestures.TouchStart += SynthesisCtrl.OnClickDown;
        Gestures.TouchUp += SynthesisCtrl.OnClickUp;
        Gestures.DragStart += SynthesisCtrl.OnDragStart;
        Gestures.Drag += SynthesisCtrl.OnDrag;
        Gestures.DragEnd += SynthesisCtrl.OnDragEnd;
        UIInput.Beneath += SynthesisCtrl.ReachAt;
    }

    protected override void OnSessionEnd() => Dispose();

    public void Dispose()
    {
        Gestures.TouchStart -= SynthesisCtrl.OnClickDown;
        Gestures.TouchUp -= SynthesisCtrl.OnClickUp;
        Gestures.DragStart -= SynthesisCtrl.OnDragStart;
        Gestures.Drag -= SynthesisCtrl.OnDrag;
        Gestures.DragEnd -= SynthesisCtrl.OnDragEnd;
        UIInput.Beneath -= SynthesisCtrl.ReachAt;
        FrameUpdateMgr.UnregisterRenderingUpdate(SynthesisCtrl);
        SynthesisCtrl.CancelDrag();
    }
}
