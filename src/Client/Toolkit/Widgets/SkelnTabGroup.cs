namespace Skeln.UI;

/// <summary>A bar of tabs, at most one of which is on. A tab belongs to the bar while its object is active.</summary>
public class SkelnTabGroup : ToggleGroup
{
    /// <summary>Turned on in the group's first frame, even if the window has chosen another tab while opening.</summary>
    public SkelnTab? mDefaultTab;

    /// <summary>Whether a broad page shows the pages of all tabs side by side.</summary>
    public bool Together;

    public List<SkelnTab> TabList { get; } = [];

    internal bool ShowsAllPages => Together && Columns.IsBroad(SceneObject);

    /// <summary>Setting this only stores the tab. To switch, use <see cref="TurnTabOn(SkelnTab?, Action?)"/>.</summary>
    public SkelnTab? CurTab { get; set; }

    public void RegisterTab(SkelnTab tab, bool registerToggle = true)
    {
        if (registerToggle) Register(tab);
        if (!TabList.Contains(tab)) TabList.Add(tab);
    }

    public void UnregisterTab(SkelnTab tab, bool unregisterToggle = true)
    {
        if (unregisterToggle) Unregister(tab);
        TabList.Remove(tab);
    }

    /// <summary><paramref name="onTurnOn"/> runs one frame later, when the pages have switched.</summary>
    public void TurnTabOn(SkelnTab? tab, Action? onTurnOn = null)
    {
        CurTab = tab;
        if (tab != null)
        {
            tab.On = true;
            TurnOthersOff(tab);
        }

        if (onTurnOn != null) StartRoutine(TabTurnOnCallBack(onTurnOn));
    }

    /// <summary>If there is no tab with that tag, no tab is current afterwards, but <paramref name="onTurnOn"/> is still called.</summary>
    public void TurnTabOn(string tabTag, Action? onTurnOn = null) => TurnTabOn(FindTab(tabTag), onTurnOn);

    /// <summary>Does nothing if there is no tab with that tag.</summary>
    public void TurnTabOnByTag(string tabTag)
    {
        var tab = FindTab(tabTag);
        if (tab != null) TurnTabOn(tab);
    }

    public void SetDefaultTabOn(SkelnTab? tab)
    {
        if (tab == null) return;

        mDefaultTab = tab;
        tab.On = true;
    }

    public void SetDefaultTabOn(string tabTag) => SetDefaultTabOn(FindTab(tabTag));

    public void AddSingleTabClickEvent(SkelnTab? tab, PointerTabFunc onTabClick) => tab.Alive?.AddTabClickEvent(onTabClick);

    public void RemoveSingleTabClickEvent(SkelnTab? tab, PointerTabFunc onTabClick) => tab.Alive?.RemoveTabClickEvent(onTabClick);

    public void AddTabsClickEvent(PointerTabFunc onTabClick) => TabList.ForEach(tab => tab.AddTabClickEvent(onTabClick));

    public void RemoveTabsClickEvent(PointerTabFunc onTabClick) => TabList.ForEach(tab => tab.RemoveTabClickEvent(onTabClick));

    /// <summary>Returns the tab after the current one. After the last tab comes the first.</summary>
    public SkelnTab? FindNextTab() => Neighbour(1);

    public SkelnTab? FindPreviousTab() => Neighbour(TabList.Count - 1);

    protected override void OnStart()
    {
        base.OnStart();
        if (mDefaultTab == null) return;

        // Turn it off first, so that the pages are also switched if the tab is already on.
        mDefaultTab.On = false;
        TurnTabOn(mDefaultTab);
    }

    static IEnumerator TabTurnOnCallBack(Action onTurnOn)
    {
        yield return null;
        onTurnOn();
    }

    SkelnTab? FindTab(string tabTag) => TabList.Find(tab => tab.TabTag == tabTag);

    SkelnTab? Neighbour(int step)
    {
        int index = CurTab == null ? -1 : TabList.IndexOf(CurTab);
        return index < 0 ? null : TabList[(index + step) % TabList.Count];
    }
}
