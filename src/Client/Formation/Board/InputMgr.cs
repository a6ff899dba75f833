namespace Dizi;

/// <summary>Passes the gestures of the screen on to the board.</summary>
public sealed class InputMgr : Ins<InputMgr>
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
    }

    public void Dispose()
    {
        Gestures.TouchStart -= SynthesisCtrl.OnClickDown;
        Gestures.TouchUp -= SynthesisCtrl.OnClickUp;
        Gestures.DragStart -= SynthesisCtrl.OnDragStart;
        Gestures.Drag -= SynthesisCtrl.OnDrag;
        Gestures.DragEnd -= SynthesisCtrl.OnDragEnd;
        SynthesisCtrl.CancelDrag();
    }
}
