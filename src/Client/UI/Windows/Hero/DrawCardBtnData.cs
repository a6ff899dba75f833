namespace UI;

[Later("Hero")]
public sealed class DrawCardBtnData
{
    public ItemData? itemData;
    public int count;
    public Action? clickCallBack;

    public VMData? vmData;
}
