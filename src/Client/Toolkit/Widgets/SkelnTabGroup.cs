namespace Skeln.UI;

/// <summary>A bar of tabs of which one is on. A tab belongs to it while its object is active.</summary>
public class SkelnTabGroup : ToggleGroup
{
    /// <summary>Turned on in the group's first frame, whatever a window chose while it opened.</summary>
    public SkelnTab? mDefaultTab;

    /// <summary>A page that is broad shows what belongs to all of its tabs, side by side.</summary>
    public bool Together;

    public List<SkelnTab> TabList { get; } = [];

    internal bool ShowsAllPages => Together && Columns.IsBroad(SceneObject);

    /// <summary>Writing it only remembers the tab; <see cref="TurnTabOn(SkelnTab?, Action?)"/> switches.</summary>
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

    /// <summary>A tag that no tab bears leaves no current tab, and still calls back.</summary>
    public void TurnTabOn(string tabTag, Action? onTurnOn = null) => TurnTabOn(FindTab(tabTag), onTurnOn);

    /// <summary>A tag that no tab bears changes nothing.</summary>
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

    /// <summary>The tab after the chosen one. The first follows the last.</summary>
    public SkelnTab? FindNextTab() => Neighbour(1);

    public SkelnTab? FindPreviousTab() => Neighbour(TabList.Count - 1);

    protected override void OnStart()
    {
        base.OnStart();
        if (mDefaultTab == null) return;

        // Off first, so that a tab that is on already switches its pages too.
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
