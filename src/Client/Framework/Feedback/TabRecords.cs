namespace UI;

/// <summary>One tab of a page with packs.</summary>
public sealed class UITabData
{
    public int id;
    public int order;

    /// <summary>A text key.</summary>
    public string name = "";
    public string icon = "";
    public string info = "";
}

/// <summary>Nodes of a tab, with a name and an icon for each state.</summary>
public sealed class UITabItem : Component
{
    public Text[] Name = [];
    public Image[] Icon = [];
    public Text? Desc;
    public RawImage? Img;
}

/// <summary>One tab of a scrolling tab bar.</summary>
public sealed class TabScrollData
{
    public int tabIndex;
    public int index;
    public string desc = "";

    /// <summary>Whether the tab is selected.</summary>
    public bool show;

    /// <summary>Whether the tab has a red dot. Ignored if it can't be clicked.</summary>
    public bool red;

    public bool canClick;

    public Action<bool>? callBack;
}
