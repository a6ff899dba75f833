namespace UI;

/// <summary>A shield in the list of the city shield's window.</summary>
public sealed class UICityBuffItem : ShieldItemWidget
{
    [PopupField("Text")] Text buffDesText;
    [PopupField("Icon")] Image buffIcon;
    [PopupField("TextBG")] SceneObject haveBgObj;
    [PopupField("Have/HaveText")] Text haveText;
    [PopupField("Have/Text")] Text buffCountText;
    [PopupField("YellowBtn")] SceneObject yellowBtn;
    [PopupField("YellowBtn/Text")] Text buyCostText;
    [PopupField("GreenBtn")] SceneObject greenBtn;
    [PopupText("GreenBtn/Text", "Reward_Item_Use")] Text useBuffText;

    public UICityBuffItem(SceneObject root, int itemId) : base(root, itemId)
    {
        greenBtn.OnClick(OnClickUseBtn);
        yellowBtn.OnClick(OnClickUseBtn);
    }

    public override void RefreshBuffItem()
    {
        if (Row is not { } row) return;

        bool isOwned = Count > 0;
        greenBtn.Active = isOwned;
        yellowBtn.Active = !isOwned;
        haveBgObj.Active = isOwned;
        haveText.SceneObject.Active = isOwned;
        buffCountText.SceneObject.Active = !isOwned;

        string owned = LocalizationMgr.Format("Castle_Protection_Have", Count);
        haveText.Value = owned;
        buffCountText.Value = owned;
        ShowPrice(buyCostText);
        buffDesText.Value = Description;
        UIHelper.SetImage(buffIcon, row.Icon);
    }
}
