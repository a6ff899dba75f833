namespace Platform;

/// <summary>A switch that stays on or off. In a group, switching one on turns the others off.</summary>
public class Toggle : Control, IClickHandler
{
    static long lastChoice;

    /// <summary>Counts up: of two that are on, the one with the higher number was chosen later.</summary>
    long choice;

    /// <summary>Code may switch off the last one of a group; a click may not.</summary>
    public bool On
    {
        get;
        set
        {
            // Also when it is on already: out of sight another of the group may be, too.
            if (value) choice = ++lastChoice;
            if (!Changes.Apply(ref field, value)) return;

            if (value && IsRunning) ToggleGroup.Alive?.TurnOthersOff(this);
            ShowMark();
            Wired?.Invoke(value);
            Changed?.Invoke(value);
        }
    }

    /// <summary>Runs inside the assignment, on a real change only, after the others of the group have gone off.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>The toggle is a member while it is running.</summary>
    public ToggleGroup? ToggleGroup
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;

            field?.Unregister(this);
            field = value;
            JoinOrLeave();
        }
    }

    /// <summary>Drawn only while the toggle is on.</summary>
    public Graphic? Mark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    public bool AnswersClick => TakesInput && !(On && ToggleGroup.Alive is { AllowNone: false, IsRunning: true });

    /// <summary>What the template has wired; it stays when code clears Changed.</summary>
    internal Action<bool>? Wired { get; set; }

    /// <summary>Shows a state that nobody has chosen, so its listener doesn't hear of it, and from then on tells this one.</summary>
    public void Show(bool isOn, Action<bool>? changed)
    {
        Changed = null;
        On = isOn;
        Changed = changed;
    }

    public virtual void OnPointerClick(PointerData data)
    {
        if (!AnswersClick) return;

        Input.SpendClick();
        On = !On;
    }

    internal override void OnRunningChanged()
    {
        base.OnRunningChanged();
        JoinOrLeave();
    }

    void JoinOrLeave()
    {
        if (ToggleGroup == null) return;

        if (!IsRunning)
        {
            ToggleGroup.Unregister(this);
            return;
        }

        ToggleGroup.Register(this);
        if (!On) return;

        // While they were out of sight nobody turned the former one off.
        if (ToggleGroup.Toggles.Any(other => other.On && other.choice > choice))
            On = false;
        else
            ToggleGroup.TurnOthersOff(this);
    }

    void ShowMark()
    {
        if (Mark != null) Mark.Culled = !On;
    }
}
