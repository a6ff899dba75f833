using Game.Data;

namespace UI;

/// <summary>One pack on a page. A template may leave out any of the parts.</summary>
public sealed class UIGiftItem : Component
{
    public Text? TextName, TextPrice, TextTime, TextDesc, TextCount, TextExtra, TextInfo, TextRatio;
    public SceneObject? GoRewards, BtnBuy, GoMark;
    public Image? ImgIcon;

    /// <summary>What tells of the first purchase, and goes with it.</summary>
    public SceneObject[] GoHide = [];

    public GiftItemData? mData { get; private set; }

    public void Init(GiftItemData gift, Action<GiftItemData> onBuy)
    {
        mData = gift;
        bool isBought = GameData.I.GiftData.CheckIsBuyHistory(gift.CfgId), isSoldOut = GameData.I.GiftData.CheckGiftLimitBuy(gift.CfgId);
        TextName.Alive?.Value = gift.GetName();
        TextDesc.Alive?.Value = gift.GetDesc();
        TextCount.Alive?.Value = $"{gift.GetDiamondCount()}";
        TextExtra.Alive?.Value = $"+{gift.GetDiamondExtraCount()}";
        TextInfo.Alive?.Value = gift.GetBuyLimit() == 0 ? "" : LocalizationMgr.Format("Shop_DailyLimited_desc_02", gift.GetBuyLimit() - gift.GetBuyCount());
        TextRatio.Alive?.Value = gift.GetPercentDesc();
        TextPrice.Alive?.Value = gift.GetPrice();
        GoMark.Alive?.Active = isSoldOut;
        BtnBuy.Alive?.OnClick(() => onBuy(gift));
        UIHelper.SetImage(ImgIcon, gift.GetAssets());
        foreach (var part in GoHide) part.Active = !isBought;

        var rewards = gift.GetReward(includeFirst: true);
        UIHelper.FillList(GoRewards, rewards.Count, func: (index, cell, _) => UIItemNewUtils.SetData(cell, rewards[index]));
    }
}

/// <summary>A page of the gift centre that lists the packs of one kind, and sells them.</summary>
public abstract class UIGiftWidgetPop(SceneObject root) : UIWidgetBase(root)
{
    readonly List<UIGiftItem> mUIGiftList = [];

    float mTimeElapse;

    protected abstract GiftTypeEnum Type { get; }

    /// <summary>Holds the packs; its first child is the pattern for all.</summary>
    protected abstract SceneObject List { get; }

    public override bool SetData()
    {
        var gifts = GameData.I.GiftData.GetPeriodGiftDats(Type);
        mUIGiftList.Clear();
        UIHelper.FillList(List, gifts.Count, func: (index, node, _) =>
        {
            var item = node.Get<UIGiftItem>();
            item.Init(gifts[index], Buy);
            mUIGiftList.Add(item);
        });
        ShowTime();
        return gifts is not [];
    }

    public override void OnUpdate(float deltaTime)
    {
        mTimeElapse += deltaTime;
        if (mTimeElapse < 1) return;

        mTimeElapse = 0;
        ShowTime();
    }

    void Buy(GiftItemData gift)
    {
        // By then the server has told of the purchase, and the pack shows its next state.
        var rewards = gift.GetReward(includeFirst: true);
        GiftMgr.I.Buy(gift, isBought =>
        {
            if (isBought) PopupManager.I.ShowPanel<UIGetRewardList>(new UIGetRewardListData { rewards = rewards });
        });
    }

    void ShowTime()
    {
        foreach (var item in mUIGiftList)
            if (item.mData is { } gift) item.TextTime.Alive?.Value = UIHelper.GetFormatTime(gift.GetInvalidTime() - GameTime.Time);
    }
}

public sealed class UIGiftDiamond : Component
{
    public ScrollArea SBarList = null!;
}

/// <summary>Diamonds, of which the first purchase of each size brings more.</summary>
public sealed class UIGiftDiamondWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Base;

    protected override SceneObject List => rootObj.Get<UIGiftDiamond>().SBarList.Content.SceneObject;
}

public sealed class UIGiftDaily : Component
{
    public ScrollArea SBarList = null!;
}

/// <summary>The packs of the day.</summary>
public sealed class UIGiftDailyWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Daily;

    protected override SceneObject List => rootObj.Get<UIGiftDaily>().SBarList.Content.SceneObject;
}
