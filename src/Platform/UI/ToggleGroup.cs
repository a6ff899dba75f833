namespace Platform;

/// <summary>Keeps at most one of its toggles on.</summary>
public class ToggleGroup : Component
{
    readonly List<Toggle> toggles = [];

    /// <summary>Whether the active toggle can be switched off by a click.</summary>
    public bool AllowNone { get; set; }

    /// <summary>The members, in the order in which they joined.</summary>
    public IReadOnlyList<Toggle> Toggles => toggles;

    public void Register(Toggle toggle)
    {
        if (!toggles.Contains(toggle)) toggles.Add(toggle);
    }

    public void Unregister(Toggle toggle) => toggles.Remove(toggle);

    /// <summary>Switches off all other toggles. Each one that was on raises its event.</summary>
    public void TurnOthersOff(Toggle toggle)
    {
        foreach (var other in toggles.ToArray())
            if (other != null && other != toggle) other.On = false;
    }
}
