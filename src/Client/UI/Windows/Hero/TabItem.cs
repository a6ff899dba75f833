namespace UI;

/// <summary>Numbered tab of a line-up. Clicks are announced by <see cref="TEventType.ClickTab"/>.</summary>
public sealed class TabItem : Component
{
    /// <summary>Labels with the number, for the selected and the unselected state.</summary>
    public Text mText, mDText;

    SkelnTab tab = null!;
    int tabTag;

    /// <param name="index">Index from 0. The displayed number is one higher.</param>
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

    /// <summary>
    /// Fires the click event. Code that selects a tab must call this, too, since <see cref="SelectedItem"/> doesn't fire it.
    /// </summary>
    public void OnClickTab() => EventMgr.FireEvent(TEventType.ClickTab, tabTag, true);

    protected override void OnCreate()
    {
        tab = SceneObject.Get<SkelnTab>();
        tab.AddTabClickEvent(OnClickTab);
    }
}
