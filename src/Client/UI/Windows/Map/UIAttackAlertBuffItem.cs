namespace UI;

/// <summary>A shield's card below the list of attacks. The whole card can be clicked.</summary>
public sealed class UIAttackAlertBuffItem : ShieldItemWidget
{
    [PopupField("Text")] Text titleText;
    [PopupField("Icon")] Image iconImage;
    [PopupField("Have")] Text haveText;
    [PopupField("Diamond")] SceneObject diamondObj;
    [PopupField("Diamond/Text")] Text diamondText;
    [PopupField("UseText")] SceneObject useText;

    public UIAttackAlertBuffItem(SceneObject root, int itemId) : base(root, itemId) => root.OnClick(OnClickUseBtn);

    protected override bool ConfirmsExtension => true;

    public override void RefreshBuffItem()
    {
        if (Row is not { } row) return;

        useText.Active = Count > 0;
        diamondObj.Active = Count == 0;
        ShowPrice(diamondText);
        haveText.Value = LocalizationMgr.Format("Player_Attacked_shield_quantity", Count);
        titleText.Value = Description;
        UIHelper.SetImage(iconImage, row.Icon);
    }
}
