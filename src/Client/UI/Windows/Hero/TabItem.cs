namespace UI;

/// <summary>The numbered tab of a line-up. Whoever shows the line-ups hears of a click by <see cref="TEventType.ClickTab"/>.</summary>
public sealed class TabItem : Component
{
    /// <summary>The number while the tab is on, and while it is off.</summary>
    public Text mText, mDText;

    SkelnTab tab = null!;
    int tabTag;

    /// <param name="index">Counted from 0; the player reads one more.</param>
    public void InitData(int index)
    {
        tabTag = index;
        tab.TabTag = $"{index}";
        mText.Value = $"{index + 1}";
        mDText.Value = $"{index + 1}";
    }

    public void SelectedItem(int index)
    {
        if (index == tabTag) tab.On = true;
    }

    /// <summary>Tells of the click. Code that selects a tab calls this as well, since <see cref="SelectedItem"/> tells nobody.</summary>
    public void OnClickTab() => EventMgr.FireEvent(TEventType.ClickTab, tabTag, true);

    protected override void OnCreate()
    {
        tab = SceneObject.Get<SkelnTab>();
        tab.AddTabClickEvent(OnClickTab);
    }
}
