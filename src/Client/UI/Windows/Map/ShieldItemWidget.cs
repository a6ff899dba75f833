namespace UI;

/// <summary>A type of shield in a list. A click uses it or, if the player has none, buys and uses it.</summary>
public abstract class ShieldItemWidget(SceneObject root, int itemId) : UIWidgetBase(root)
{
    float lastClickTime;

    protected long Count => PlayerAssetsMgr.I.GetItemCountByID(itemId);

    protected float Price => Row?.Value ?? 0;

    protected string Description => Shields.NameOf(Duration ?? 0);

    protected CItem? Row => CH<CItem>.I(itemId);

    /// <summary>In milliseconds.</summary>
    double? Duration => Row is { CategoryParam.Effect: [var shield, ..] } ? shield.Val : null;

    bool IsPriceMissing => !PlayerAssetsMgr.I.HasDiamonds(Price);

    public abstract void RefreshBuffItem();

    protected void ShowPrice(Text label)
    {
        label.Value = $"{Price}";
        ShortageColor.Show(label, IsPriceMissing);
    }

    /// <summary>Whether to ask for confirmation before extending an active shield.</summary>
    protected virtual bool ConfirmsExtension => false;

    protected void OnClickUseBtn()
    {
        if (Duration is not { } duration) return;
        if (!UIHelper.CheckClick(ref lastClickTime) || MessageMgr.IsAnswerPending(typeof(UseShieldItemAck))) return;

        Shields.Activate(duration, UseOrBuy, ConfirmsExtension);
    }

    /// <summary>Uses the shield. If the player has none, asks before buying one, unless they have turned off that question.</summary>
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
