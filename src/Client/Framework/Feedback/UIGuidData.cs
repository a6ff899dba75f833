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

    /// <summary>Offset of the fingertip from its usual place near the right edge of the target, in units.</summary>
    public Vector3 figherOffset;

    /// <summary>Dialogue shown before the step.</summary>
    public UIDialogData? guidDialog;
    public int audioID;

    /// <summary>Text key of the line shown beside the target.</summary>
    public string? Dialogue;
    public Vector3 DialogueOffset;

    /// <summary>
    /// Returns areas that the line shouldn't cover, in units from the middle of the screen. The line is then placed automatically, and
    /// <see cref="DialogueOffset"/> is ignored.
    /// </summary>
    public Func<IEnumerable<Rect>>? KeepFreeAreas;

    /// <summary>Point in the level to which the finger repeatedly drags the target; null if the target isn't dragged.</summary>
    public Vector3? DragTarget;

    public bool isRepeat;
    public bool hideFinger;
    public bool HideBGMask;

    /// <summary>Whether the finger flies in from the middle of the screen.</summary>
    public bool slide;

    /// <summary>The whole guide ends automatically once this returns false.</summary>
    public Func<bool>? ContinueWhile;

    /// <summary>Whether a click elsewhere only draws attention to the target.</summary>
    public bool isEnforce;
    public UIGuidSwip swip;

    /// <summary>Whether the finger demonstrates a drag instead of pointing.</summary>
    public readonly bool ShowsDrag => swip.swip || DragTarget != null;

    // In seconds. A close delay of 0 means none.
    public float delayFinger;
    public int startDelay, closeDelay;

    /// <summary>Name of the event raised after the target has been clicked.</summary>
    public string? OverEvent;

    /// <summary>Names of the events raised before the step.</summary>
    public IReadOnlyList<string>? BeforeEvents;

    // Ignored by the overlay.
    public int aniSpeed;
    public Action? guidEndCallback;
}

/// <summary>A drag between two points in the world, demonstrated instead of pointing at a target.</summary>
public record struct UIGuidSwip
{
    public bool swip, formation;
    public Vector3 startPos, endPos;
}
