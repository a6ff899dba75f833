namespace UI;

/// <summary>One tab of a shop or gift window.</summary>
public sealed class UITabData
{
    public int id;
    public int order;

    /// <summary>A text key.</summary>
    public string name = "";
    public string icon = "";
    public string info = "";
}

/// <summary>The nodes of such a tab; it has a name and an icon for each of its states.</summary>
public sealed class UITabItem : Component
{
    public Text[] Name = [];
    public Image[] Icon = [];
    public Text? Desc;
    public RawImage? Img;
}

/// <summary>One tab of a bar that scrolls.</summary>
public sealed class TabScrollData
{
    public int tabIndex;
    public int index;
    public string desc = "";

    /// <summary>The tab is the chosen one.</summary>
    public bool show;

    /// <summary>The tab has a red dot.</summary>
    public bool red;

    public bool canClick;

    public Action<bool>? callBack;
}
