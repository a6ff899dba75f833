namespace UI;

/// <summary>A kind of shield in a list: it can be used, or bought and used with the same click.</summary>
public abstract class ShieldItemWidget(SceneObject root, int itemId) : UIWidgetBase(root)
{
    /// <summary>The shields that the game sells, the shortest first.</summary>
    public static readonly int[] Items = [21113004, 21113005, 21113006];

    float lastClickTime;

    protected long Count => PlayerAssetsMgr.I.GetItemCountByID(itemId);

    protected float Price => Row?.Value ?? 0;

    protected string Description => itemId switch
    {
        21113002 => LocalizationMgr.Format("Castle_Protection_Add_Time", 1),
        21113003 => LocalizationMgr.Format("Castle_Protection_Add_Time", 3),
        21113004 => LocalizationMgr.Format("Castle_Protection_Add_Time", 8),
        21113005 => LocalizationMgr.Format("Castle_Protection_Add_Time2", 1),
        21113006 => LocalizationMgr.Format("Castle_Protection_Add_Time2", 3),
        _ => "",
    };

    protected CItem? Row => CH<CItem>.I(itemId);

    bool IsPriceMissing => !PlayerAssetsMgr.I.HasDiamonds(Price);

    public abstract void RefreshBuffItem();

    protected void ShowPrice(Text label)
    {
        label.Value = $"{Price}";
        LackColor.Show(label, IsPriceMissing);
    }

    /// <summary>Whether the player is asked before he makes a shield longer that holds already.</summary>
    protected virtual bool AsksToProlong => false;

    protected void OnClickUseBtn()
    {
        if (Row is not { CategoryParam.Effect: [var shield, ..] }) return;
        if (!UIHelper.CheckClick(ref lastClickTime) || MessageMgr.Owes(typeof(UseShieldItemAck))) return;
        if (SaysThatOneLastsLonger(shield.Val)) return;

        if (AsksToProlong)
            AskBeforeProlonging(UseOrBuy);
        else
            UseOrBuy();
    }

    /// <summary>Puts a shield up. While one holds for a second or more, the player is asked first.</summary>
    internal static void AskBeforeProlonging(Action putUp)
    {
        if (LEnergyGauge.I.ShieldRemainTime >= 1000)
            UICityBuffTip.Ask("Castle_Protection_Prolongtimes", putUp);
        else
            putUp();
    }

    /// <summary>False if the shield that is up ends before a new one of that length would.</summary>
    internal static bool SaysThatOneLastsLonger(double milliseconds)
    {
        if (LEnergyGauge.I.ShieldRemainTime <= milliseconds) return false;

        UICityBuffTip.Say("Castle_Protection_Stillhavetimes");
        return true;
    }

    /// <summary>Uses the shield. If the player has none, he is asked before he pays for one.</summary>
    void UseOrBuy()
    {
        if (Count > 0)
        {
            SendUseReq();
        }
        else
        {
            UIHelper.OpenConfirmPop(
                SendUseReq, title: LocalizationMgr.Get("Buying_Confirm_Tips_Title"),
                content: LocalizationMgr.Format("Buying_Confirm_Tips_Content", Price),
                openComfirmBtn: true);
        }
    }

    void SendUseReq()
    {
        if (Count == 0 && IsPriceMissing)
            ItemStoreMgr.I.OpenGetAssetPop(GameCurrencyEnum.CURRENCY_DIAMOND, (int)Price);
        else
            MessageMgr.SendOnce(new UseShieldItemReq { item = new UseItem { CfgID = itemId, count = 1 } });
    }
}
