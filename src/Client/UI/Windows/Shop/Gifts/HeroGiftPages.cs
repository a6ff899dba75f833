namespace UI;

public sealed class UIIceBreakPop : UIGiftPopupWidget
{
    public SceneObject GoHeroTab, BtnBuy;
    public ScrollArea SrHeroPage;
    public Text TxtPrice;
}

/// <summary>A pack with a hero in it.</summary>
public sealed class UIGiftHeroItem : UIGiftItem
{
    public SceneObject GoHero, GoStar, BtnTip;
    public Image ImgGrade, ImgGradeBg;
    public Text TxtOff;

    public void setData(GiftItemData gift)
    {
        TxtOff.Value = gift.GetPercentDesc();
        if (CH<CR8Hero>.I(gift.GetGiftParam1()) is not { } hero) return;

        HeroFigure.Show(GoHero, hero, hero.BustIcon);
        HeroFigure.ShowGrade(ImgGradeBg, ImgGrade, hero);
        HeroUtils.SetHeroStarItem(GoStar, hero.StarRating);
        BtnTip.OnClick(() => PopupManager.I.ShowPanel<HeroInfoPreview>(new HeroInfoPreviewData { heroCfgId = hero.Id }));
    }
}

/// <summary>The first-purchase gifts, shown one at a time. Once all have been bought, the heroes' packs are shown instead.</summary>
public sealed class IcebreakingWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    HeroGiftWidget heroes = null!;
    int shown;

    protected override GiftTypeEnum Type => GiftTypeEnum.Icebreaking;
    protected override SceneObject List => Parts.SrHeroPage.Content.SceneObject;

    UIIceBreakPop Parts => rootObj.Get<UIIceBreakPop>();

    public override bool SetData()
    {
        bool hasFirst = IcebreakingMgr.I.CheckHasIceGift();
        Parts.SrHeroPage.SceneObject.Active = hasFirst;
        Parts.GoHeroTab.Active = hasFirst && Gifts.Count > 1;
        if (!hasFirst) return heroes.SetData();

        heroes.SetRootVisible(false);
        return base.SetData();
    }

    public override void Destroy()
    {
        heroes.Destroy();
        base.Destroy();
    }

    protected override void OnInit()
    {
        heroes = new HeroGiftWidget(rootObj.Child("View/Content/HeroGift"));
        Parts.SrHeroPage.Horizontal = false;
        Parts.SrHeroPage.SceneObject.OnSwipe(step => ShowPack(shown + step));
    }

    protected override void Show(List<GiftItemData> gifts)
    {
        // Starting with the current pack, find the next one that can still be bought, wrapping around at the end.
        int start = shown < gifts.Count ? shown : 0;
        var circle = Enumerable.Range(start, gifts.Count).Select(place => place % gifts.Count);
        shown = circle.FirstOrDefault(place => !gifts[place].IsSoldOut);

        UIHelper.FillList(Parts.GoHeroTab, gifts.Count, (node, index) =>
        {
            var tab = node.Get<SkelnTab>();
            tab.SetTabClickEvent(() => ShowPack(index));
        });
        ShowPack(shown);
    }

    bool ShowPack(int index)
    {
        if (Gifts.ElementAtOrDefault(index) is not { } gift) return false;

        // New tabs may be copies of a selected one, so select the right one last, which deselects the others.
        shown = index;
        Parts.GoHeroTab.Children[index].Get<SkelnTab>().On = true;
        base.Show([gift]);
        return true;
    }

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);
        ((UIGiftHeroItem)item).setData(gift);
    }

    protected override void updateTime()
    {
        base.updateTime();
        heroes.ShowTime();
    }

    protected override void OnBought(GiftItemData gift)
    {
        SetData();
        UIMainPopup.I?.ChangeIceBreakIcon();
    }
}

/// <summary>A pack with a hero, shown with the hero's figure.</summary>
public sealed class HeroGiftWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("Top/Desc/Name")] Text nameText;
    [PopupField("Top/HeroGiftBuyBtn")] BtnDescWidget buyBtn;
    [PopupField("Top/Time")] Text timeDesc;
    [PopupField("Top/Reward")] SceneObject rewards;
    [PopupField("Mid/Skeletal")] SceneObject stand;

    GiftItemData? shownPack;

    public override bool SetData()
    {
        bool isOffered = HeroGiftMgr.I.CheckHeroGift();
        SetRootVisible(isOffered);
        shownPack = isOffered ? HeroGiftMgr.I.GetHeroGiftItem() : null;
        if (shownPack is not { } gift) return false;

        nameText.Value = gift.GetName();
        ShowTime();
        ShowHero(gift);
        ShowContents(gift);
        buyBtn.SetPrice(gift);
        buyBtn.SetBtnClickCallBack(() => GiftMgr.I.Buy(gift, isBought =>
        {
            if (isBought) SetData();
        }));
        return true;
    }

    /// <summary>Shows the hero. The pack may specify its own figure and position.</summary>
    void ShowHero(GiftItemData gift)
    {
        var hero = CH<CR8Hero>.I(gift.GetGiftParam1());
        if (CH<CR8HeroGift>.I(gift.CfgId) is { HeroPosition: [var x, var y, ..], HeroScale: [var width, var height, ..] } own)
            HeroFigure.Show(stand, hero, [own.HeroShow, $"({x},{y},0)", $"({width},{height},1)"]);
        else
            HeroFigure.Show(stand, hero, hero?.BustIcon);
    }

    /// <summary>Shows the pack's contents. The table row may specify a scale for each icon.</summary>
    void ShowContents(GiftItemData gift)
    {
        var contents = gift.GetReward(includeFirst: true);
        UIHelper.FillList(rewards, contents.Count, (cell, index) =>
        {
            UIItemNewUtils.SetData(cell, contents[index]);
            float width = GetScale(gift.Row?.IconScaleX, index);
            float height = GetScale(gift.Row?.IconScaleY, index);
            cell.Get<Image>("Icon").Transform.LocalScale = new(width, height, 1);
        });

        static float GetScale(List<float>? scales, int place)
        {
            float scale = scales?.ElementAtOrDefault(place) ?? 0;
            return scale > 0 ? scale : 1;
        }
    }

    public void ShowTime()
    {
        timeDesc.SceneObject.Parent!.Active = shownPack is { HasEndTime: true };
        if (shownPack is { } gift)
            timeDesc.Value = UIHelper.GetFormatTime(gift.GetInvalidTime() - GameTime.Time);
    }
}
