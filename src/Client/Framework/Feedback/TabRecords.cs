namespace UI;

/// <summary>One tab of a shop or gift window.</summary>
public sealed class UITabData
{
    public int id, order;

    /// <summary>A text key.</summary>
    public string name = "";
    public string icon = "", info = "";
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
    public int tabIndex, index;
    public string desc = "";

    /// <summary>Whether it is the chosen one, has a red dot, and can be chosen.</summary>
    public bool show, red, canClick;

    public Action<bool>? callBack;
}
