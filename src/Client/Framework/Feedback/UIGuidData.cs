namespace UI;

public sealed class UIGuidData : UIData
{
    /// <summary>The first is the current step; the overlay removes it when it is done.</summary>
    public List<UIGuidItem> guidItems = [];
}

/// <summary>One step of the overlay.</summary>
public record struct UIGuidItem
{
    /// <summary>The name of the window's class.</summary>
    public string? UIName;

    /// <summary>The target's path in that window.</summary>
    public string? UIItem;

    /// <summary>The finger's tip, from the middle of the target.</summary>
    public Vector3 figherOffset;

    /// <summary>Said before the step.</summary>
    public UIDialogData? guidDialog;
    public int audioID;

    /// <summary>The key of the line beside the target.</summary>
    public string? Dialogue;
    public Vector3 DialogueOffset;

    /// <summary>What the line leaves in sight, in units from the middle of the screen: it goes to the nearest room.</summary>
    public Func<IEnumerable<Rect>>? KeepsFree;

    /// <summary>A point of the level to which the finger drags the target, again and again.</summary>
    public Vector3? DragsTo;

    public bool isRepeat;
    public bool hideFinger;
    public bool HideBGMask;

    /// <summary>The finger comes from the middle of the screen.</summary>
    public bool slide;

    /// <summary>The step ends by itself as soon as that is no longer so.</summary>
    public Func<bool>? LastsWhile;

    /// <summary>Clicks beside the target do nothing.</summary>
    public bool isEnforce;
    public UIGuidSwip swip;

    /// <summary>The finger drags in place of pointing.</summary>
    public readonly bool ShowsDrag => swip.swip || DragsTo != null;

    // In seconds. Without a close delay the step waits for the player.
    public float delayFinger;
    public int startDelay, closeDelay;

    /// <summary>The name of an event that follows the click on the target.</summary>
    public string? OverEvent;

    /// <summary>The names of events that precede the step.</summary>
    public IReadOnlyList<string>? BeforeEvents;

    // The caller's own notes.
    public int aniSpeed;
    public Action? guidEndCallback;
}

/// <summary>A drag between two points of the world, shown in place of a target.</summary>
public record struct UIGuidSwip
{
    public bool swip, formation;
    public Vector3 startPos, endPos;
}
