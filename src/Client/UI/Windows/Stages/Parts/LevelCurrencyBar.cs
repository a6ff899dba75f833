namespace Dizi.UI;

public sealed partial class UILevel
{
    [PopupField("Root/TopResource")] LevelCurrencyBar purse;
}

/// <summary>The player's gold and diamonds, with buttons to get more.</summary>
public sealed class LevelCurrencyBar(SceneObject root) : LevelPart(root)
{
    [PopupField("Coin/Layout/Text")] Text rssCoinText;
    [PopupField("Diamond/Layout/Text")] Text rssDiamondText;

    public override void OnPreparing() => RefreshRssInfo();

    protected override void OnLoad()
    {
        rootObj.Child("Coin/Add").OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_GOLD));
        rootObj.Child("Diamond/Add").OnClick(() => ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND));
    }

    [PopupEvent(TEventType.RefreshVMAck)]
    [PopupEvent(TEventType.RefreshAssetAck)]
    void RefreshRssInfo()
    {
        rssCoinText.Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Gold));
        rssDiamondText.Value = UIStringUtils.ExchangeValue(PlayerAssetsMgr.I.GetVMCount(ConfigID.VM_Diamond));
    }
}
