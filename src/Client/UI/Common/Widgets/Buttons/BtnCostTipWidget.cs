namespace UI;

/// <summary>A button with a price and a tip.</summary>
public class BtnCostTipWidget(SceneObject? root) : BtnCostWidget(root)
{
    public void SetData(string tipStr, VMData? vmData, bool useCounter = true, string folder = "Common", bool checkMoney = true)
    {
        if (vmData == null) return;

        SetData(vmData, folder, checkMoney, useCounter);
        SetTip(tipStr);
    }

    public void SetData(string tipStr, ItemData? itemData, string folder = "NewItem", bool checkMoney = true)
    {
        if (itemData == null) return;

        SetData(itemData, folder, checkMoney);
        SetTip(tipStr);
    }

    void SetTip(string tip) => FindFirst<Text>("Tip/Text", "Text").Alive?.Value = tip;
}
