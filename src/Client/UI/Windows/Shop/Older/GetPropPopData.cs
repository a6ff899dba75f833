namespace UI;

/// <summary>One way to get an item, for the older list of offers.</summary>
public sealed class GetPropPopData
{
    public int iconDisplayKey, bgDisPlayKey;
    public string showName = "", percentStr = "", btnDesc = "";
    public ShopBtnTypeEnum shopBtnTypeEnum;
    public Action? clickBtnCallBack;
    public VMData? vmData;
    public List<TypIDVal> rewards = [];
    public bool showBgYellow;
}
