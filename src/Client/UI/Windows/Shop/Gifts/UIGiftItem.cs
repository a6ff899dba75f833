namespace UI;

/// <summary>Type of a pack on a page. Only the default one lists the pack's rewards.</summary>
public enum UItemStyle { IS_Default, IS_MonthCard, IS_Grow }

/// <summary>A pack on a page. The template may omit any of its parts.</summary>
public class UIGiftItem : Component
{
    public UItemStyle Style;
    public Text? TextName, TextPrice, TextTime, TextDesc, TextCount, TextExtra, TextInfo, TextRatio;
    public SceneObject? GoRewards, BtnBuy, GoMark, GoLabel;
    public Image? ImgIcon;

    /// <summary>Parts that advertise the bonus for the first purchase. They are hidden after it.</summary>
    public SceneObject[] GoHide = [];

    public GiftItemData? mData { get; private set; }

    public void Init(GiftItemData gift, Action<GiftItemData> onBuy)
    {
        mData = gift;
        ShowWords(gift);
        ShortageColor.ShowPrice(TextPrice, gift);
        BtnBuy.Alive?.OnClick(() => onBuy(gift));
        UIHelper.SetImage(ImgIcon, gift.GetAssets());

        GoMark.Alive?.Active = gift.IsSoldOut;
        GoLabel.Alive?.Active = gift.GetGiftLabel() != "";
        GoLabel.Alive?.Get<Text>("Text").Value = gift.GetGiftLabel();

        bool isBought = GiftGameData.I.CheckIsBuyHistory(gift.CfgId);
        foreach (var part in GoHide) part.Active = !isBought;
        if (Style == UItemStyle.IS_Default) ShowRewards(gift);
    }

    void ShowWords(GiftItemData gift)
    {
        TextName.Alive?.Value = gift.GetName();
        TextDesc.Alive?.Value = gift.GetDesc();
        TextCount.Alive?.Value = $"{gift.GetDiamondCount()}";
        TextExtra.Alive?.Value = $"+{gift.GetDiamondExtraCount()}";
        TextInfo.Alive?.Value = gift.GetBuyLimit() == 0
            ? ""
            : LocalizationMgr.Format("Shop_DailyLimited_desc_02", gift.GetBuyLimit() - gift.GetBuyCount());
        TextRatio.Alive?.Value = gift.GetPercentDesc();
    }

    void ShowRewards(GiftItemData gift)
    {
        var rewards = gift.GetReward(includeFirst: true);
        UIHelper.FillList(GoRewards, rewards, (cell, reward) => UIItemNewUtils.SetData(cell, reward));
    }
}
