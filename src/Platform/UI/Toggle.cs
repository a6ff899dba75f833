namespace Platform;

/// <summary>A switch that stays on or off. In a group, switching one on turns the others off.</summary>
public class Toggle : Control, IClickHandler
{
    static long lastChoice;

    /// <summary>A running number. If two toggles are on, the one with the higher number was chosen later.</summary>
    long choice;

    /// <summary>Code may switch off the last active toggle of a group. A click can't, unless the group allows none.</summary>
    public bool On
    {
        get;
        set
        {
            // Even if the toggle is already on, since several toggles of a hidden group can be on at once.
            if (value) choice = ++lastChoice;
            if (!Changes.Apply(ref field, value)) return;

            if (value && IsRunning) ToggleGroup.Alive?.TurnOthersOff(this);
            ShowMark();
            TemplateHandler?.Invoke(value);
            Changed?.Invoke(value);
        }
    }

    /// <summary>Called while On is being set, but only if it actually changes.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>The toggle is a member of the group only while it is running.</summary>
    public ToggleGroup? ToggleGroup
    {
        get;
        set
        {
            if (ReferenceEquals(field, value)) return;

            field?.Unregister(this);
            field = value;
            UpdateRegistration();
        }
    }

    /// <summary>Only visible while the toggle is on.</summary>
    public Graphic? Mark
    {
        get;
        set
        {
            field = value;
            ShowMark();
        }
    }

    public bool RespondsToClick => AcceptsInput && !(On && ToggleGroup.Alive is { AllowNone: false, IsRunning: true });

    /// <summary>The handler set by the template. It remains if code clears Changed.</summary>
    internal Action<bool>? TemplateHandler { get; set; }

    /// <summary>Sets the state without calling <see cref="Changed"/>, then replaces that. Still calls the template's handler.</summary>
    public void Show(bool isOn, Action<bool>? changed)
    {
        Changed = null;
        On = isOn;
        Changed = changed;
    }

    public virtual void OnPointerClick(PointerData data)
    {
        if (!RespondsToClick) return;

        Input.ConsumeClick();
        On = !On;
    }

    internal override void OnRunningChanged()
    {
        base.OnRunningChanged();
        UpdateRegistration();
    }

    void UpdateRegistration()
    {
        if (ToggleGroup == null) return;

        if (!IsRunning)
        {
            ToggleGroup.Unregister(this);
            return;
        }

        ToggleGroup.Register(this);
        if (!On) return;

        // While the toggles were hidden, the previous one wasn't switched off.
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
