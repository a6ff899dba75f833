namespace UI;

[Later("Tutorial")]
public sealed class UIGuid
{
    public static void StartGuid(UIGuidData data, bool forceGuid) { }
}

[Later("Tutorial")]
public sealed class UIGuidData
{
    public List<UIGuidItem> guidItems = [];
}

[Later("Tutorial")]
public sealed class UIGuidItem
{
    public string UIName = "", UIItem = "";
    public bool slide, HideBGMask;
}
