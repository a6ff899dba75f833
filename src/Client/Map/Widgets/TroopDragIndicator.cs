using G4;

namespace UI;

/// <summary>
/// Lets the player send one of their troops to a new target, by dragging its portrait or its figures. A plate above the pointer shows the
/// order and the distance.
/// </summary>
sealed class TroopDragIndicator
{
    /// <summary>Distance between the finger and the plate above it, in pixels.</summary>
    const float FingerGap = 100;

    static readonly Dictionary<MarchAct, string> frames = new()
    {
        [MarchActGuard] = "Guard",
        [MarchActAttack] = "Attack",
        [MarchActScout] = "Station",
        [MarchActReinforce] = "Reinforce",
        [MarchActGather] = "Gather",
        [MarchActReturn] = "Return",
        [MarchActMove] = "Move",
        [MarchActOccupy] = "Reinforce",
    };

    readonly EntityPlayerTroop troop;
    readonly SceneObject plate;
    readonly TroopDrag drag;

    /// <summary>Whether the drag is received from the map instead of the portrait.</summary>
    bool isDraggedOnMap;

    public TroopDragIndicator(EntityPlayerTroop troop, SceneObject portrait, SceneObject plate)
    {
        this.troop = troop;
        this.plate = plate;
        drag = new TroopDrag(troop);
        plate.Active = false;

        portrait.SetListener(EventTriggerType.BeginDrag, (_, data) => Draw(data.Position));
        portrait.SetListener(EventTriggerType.Drag, (_, data) => Draw(data.Position));
        portrait.SetListener(EventTriggerType.EndDrag, (_, _) => Drop());
        GestureManager.RegisterGestureListener(GestureType.Drag, OnMapDrag);
    }

    /// <summary>Called when the portrait has been hidden, since it then won't receive the end of the drag.</summary>
    public void OnPortraitHidden()
    {
        if (!isDraggedOnMap) Cancel();
    }

    public void Destroy()
    {
        GestureManager.UnregisterGestureListener(GestureType.Drag, OnMapDrag);
        drag.Cancel();
    }

    /// <summary>
    /// Handles dragging the figures. Also handles the portrait while the troop's commands are open, as it then doesn't receive any touches.
    /// </summary>
    void OnMapDrag(Gesture gesture)
    {
        var finger = (DragGesture)gesture;
        if (finger.CurDragState == DragGesture.DragState.DragBegin)
            isDraggedOnMap = RMap.EntityUnder(finger.DragBeginPosition) == troop;
        if (!isDraggedOnMap) return;

        isDraggedOnMap = finger.CurDragState is DragGesture.DragState.DragBegin or DragGesture.DragState.Dragging;
        if (isDraggedOnMap)
            Draw(finger.CurrentPosition);
        else if (finger.CurDragState == DragGesture.DragState.DragEnd)
            Drop();
        else
            Cancel();
    }

    void Draw(Vector2 finger)
    {
        drag.MoveTo(finger);
        plate.Active = drag.IsFarEnough;
        if (!drag.IsFarEnough) return;
        if (!plate.Parent!.RectTransform.ScreenToLocal(finger, GameInstance.UICamera, out var place)) return;

        plate.RectTransform.AnchoredPosition = place + new Vector2(0, FingerGap);
        plate.Get<Text>("Root/Info/lab_distance").Value = $"{MathF.Ceiling(drag.Distance)} {LocalizationMgr.Get("Map_Distance_Unit")}";
        string? shown = frames.GetValueOrDefault(drag.Order.Act);
        foreach (var frame in plate.Child("Root/Status/Frames").Children)
            frame.Active = frame.Name == shown;
    }

    void Drop()
    {
        plate.Active = false;
        drag.Drop();
    }

    void Cancel()
    {
        plate.Active = false;
        drag.Cancel();
    }
}
