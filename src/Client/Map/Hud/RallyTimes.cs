namespace UI;

/// <summary>Lets the player choose how long a rally waits for others, unless the order already contains a time.</summary>
public sealed class RallyTimes(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Tip")] SceneObject tip;
    [PopupField("Toggles/Toggle")] SceneObject template;

    readonly List<Toggle> toggles = [];

    /// <summary>In milliseconds.</summary>
    public int Chosen { get; private set; }

    /// <summary>Begins with the shortest time.</summary>
    public void Open(MarchArgs order)
    {
        rootObj.Active = order is { act: MarchActRally, rallyTime: 0 };
        tip.Active = false;
        toggles[0].On = true;
        Chosen = Milliseconds(MetaConfig.RallyCountDown[0]);
    }

    protected override void OnInit()
    {
        rootObj.Child("TipBtn").OnClick(() => tip.Active = !tip.Active);
        tip.OnClick(() => tip.Active = false);
        template.Active = false;
        foreach (int minutes in MetaConfig.RallyCountDown) toggles.Add(CreateToggle(minutes));
    }

    Toggle CreateToggle(int minutes)
    {
        var row = template.Parent!;
        var node = template.Clone(row);
        node.Active = true;
        node.Get<Text>("Text").Value = minutes < 60
            ? $"{minutes}{LocalizationMgr.Get("MENU_time_minute")}"
            : $"{minutes / 60f:0.#}{LocalizationMgr.Get("MENU_time_hour")}";

        var toggle = node.Get<Toggle>();
        toggle.ToggleGroup = row.Get<ToggleGroup>();
        toggle.Changed = isOn =>
        {
            if (isOn) Chosen = Milliseconds(minutes);
        };
        return toggle;
    }

    static int Milliseconds(int minutes) => minutes * 60_000;
}
