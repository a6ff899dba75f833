namespace UI;

/// <summary>A fixed bar of tabs, "tabs/tab1" and so on, with a single action that gets the number of the selected one.</summary>
public class UITabWidget(SceneObject? root) : UIWidgetBase(root)
{
    readonly List<SkelnTab> tabs = [];
    readonly List<RedWidget> dots = [];
    Action<object[]>? clickCallBack;
    bool isOnClick;

    public void SetClickCallBack(Action<object[]>? clickCallBack) => this.clickCallBack = clickCallBack;

    /// <summary>
    /// Turns on a tab, numbered from 1, and runs the action. If <paramref name="isInit"/> is set, also sets the captions.
    /// </summary>
    public void SetData(IReadOnlyList<string?>? descList, int tabIndex = 1, bool isInit = true)
    {
        var chosen = tabs[tabIndex - 1];
        chosen.On = true;
        chosen.Group.Alive?.TurnTabOn(chosen);
        clickCallBack?.Invoke([tabIndex]);
        if (!isInit || descList == null) return;

        foreach (var (tab, caption) in tabs.Zip(descList))
            if (caption != null) SetCaption(tab.SceneObject, caption);
    }

    /// <summary>Shows a red dot on one tab, and hides it on all others. Not used.</summary>
    public void SetRedData(int index = 0, bool isRed = true)
    {
        for (int i = 0; i < dots.Count; i++) dots[i].SetData(isRed && i + 1 == index);
    }

    public override void Clear() => clickCallBack = null;

    public override void Destroy()
    {
        foreach (var tab in tabs) tab.Alive?.RemoveAllTabClickEvent();
        tabs.Clear();
        base.Destroy();
    }

    /// <summary>Sets a tab's caption, which has a separate label for each state.</summary>
    internal static void SetCaption(SceneObject? tab, string caption)
    {
        foreach (string path in (ReadOnlySpan<string>)["Text", "Txt1", "Txt2", "DeText", "On/Text", "Off/TextOff", "Gery/Text"])
            UIHelper.SetText(tab, path, caption);
    }

    protected override void OnInit()
    {
        tabs.Clear();
        dots.Clear();
        foreach (int number in Enumerable.Range(1, rootObj.Child("tabs").Children.Count))
        {
            var tab = rootObj.Get<SkelnTab>($"tabs/tab{number}");
            tab.onTabClick = (_, _) => OnTabClick(number);
            tabs.Add(tab);
            dots.Add(new(tab.SceneObject.FindChild("Red")));
        }
    }

    void OnTabClick(int number)
    {
        if (isOnClick) return;

        isOnClick = true;
        try
        {
            clickCallBack?.Invoke([number]);
        }
        finally
        {
            isOnClick = false;
        }
    }
}

/// <summary>A single tab. Not used: the bar handles its tabs itself.</summary>
public class TabItemWidget(SceneObject? root) : UIWidgetBase(root)
{
    public SkelnTab? tab => GetComponent<SkelnTab>("");

    public void SetTabText(string desc) => UITabWidget.SetCaption(rootObj, desc);
}
