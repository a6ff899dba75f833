namespace UI;

/// <summary>The player's gold and diamonds at the top of a window, updated each time they are shown.</summary>
public sealed class UITopBar : Component
{
    public Text? TextGold, TextDiamond;
    public ButtonScale? BtnGold, BtnDiamond;

    public void refresh()
    {
        TextGold.Alive?.Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold));
        TextDiamond.Alive?.Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
    }

    protected override void OnEnable() => refresh();
}
