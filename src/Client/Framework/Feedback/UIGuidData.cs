namespace UI;

public sealed class UIGuidData : UIData
{
    /// <summary>The first is the current step; the overlay removes it when it is done.</summary>
    public List<UIGuidItem> guidItems = [];
}

/// <summary>One step of the tutorial overlay.</summary>
public record struct UIGuidItem
{
    /// <summary>The name of the window's class.</summary>
    public string? UIName;

    /// <summary>The target's path in that window.</summary>
    public string? UIItem;

    /// <summary>Offset of the fingertip from the middle of the target.</summary>
    public Vector3 figherOffset;

    /// <summary>Dialogue shown before the step.</summary>
    public UIDialogData? guidDialog;
    public int audioID;

    /// <summary>Text key of the line shown beside the target.</summary>
    public string? Dialogue;
    public Vector3 DialogueOffset;

    /// <summary>Areas that the line must not cover, in units from the middle of the screen. The line uses the nearest free place.</summary>
    public Func<IEnumerable<Rect>>? KeepFreeAreas;

    /// <summary>Point in the level to which the finger repeatedly drags the target; null if nothing is dragged.</summary>
    public Vector3? DragTarget;

    public bool isRepeat;
    public bool hideFinger;
    public bool HideBGMask;

    /// <summary>Whether the finger flies in from the middle of the screen.</summary>
    public bool slide;

    /// <summary>The whole guide ends automatically once this returns false.</summary>
    public Func<bool>? ContinueWhile;

    /// <summary>Whether clicks outside the target are ignored.</summary>
    public bool isEnforce;
    public UIGuidSwip swip;

    /// <summary>Whether the finger demonstrates a drag instead of pointing.</summary>
    public readonly bool ShowsDrag => swip.swip || DragTarget != null;

    // In seconds. Without a close delay the step waits for the player.
    public float delayFinger;
    public int startDelay, closeDelay;

    /// <summary>Name of the event raised after the target has been clicked.</summary>
    public string? OverEvent;

    /// <summary>Names of the events raised before the step.</summary>
    public IReadOnlyList<string>? BeforeEvents;

    // For the caller's own use.
    public int aniSpeed;
    public Action? guidEndCallback;
}

/// <summary>A drag between two points in the world, demonstrated instead of pointing at a target.</summary>
public record struct UIGuidSwip
{
    public bool swip, formation;
    public Vector3 startPos, endPos;
}
