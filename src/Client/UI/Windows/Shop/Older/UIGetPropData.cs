namespace UI;

/// <summary>The offers of an item.</summary>
public sealed class UIGetPropData : PopupData
{
    public CItem? itemCfg;
    public int needCount, topIconQuality;
    public List<GetPropPopData> propDatas = [];
    public string topIcon = "", topIconFolder = "";
    public Action? openCallBack, closeCallback;
}
