namespace UI;

public sealed class UIGiftDiamond : Component
{
    public ScrollArea SBarList;
}

/// <summary>Diamonds. The first purchase of each size includes a bonus.</summary>
public sealed class UIGiftDiamondWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Base;

    protected override SceneObject List => rootObj.Get<UIGiftDiamond>().SBarList.Content.SceneObject;

    protected override void FillItem(UIGiftItem item, GiftItemData gift)
    {
        base.FillItem(item, gift);

        // The description may contain a placeholder for the first purchase's bonus.
        item.TextDesc.Alive?.Value = string.Format(gift.GetDesc(), gift.GetDiamondExtraCount());
    }
}

public sealed class UIGiftDaily : Component
{
    public ScrollArea SBarList;
}

/// <summary>The daily packs. A wide page uses larger cards.</summary>
public sealed class UIGiftDailyWidget(SceneObject root) : UIGiftWidgetPop(root)
{
    protected override GiftTypeEnum Type => GiftTypeEnum.Daily;

    protected override SceneObject List => Area.Content.SceneObject;

    ScrollArea Area => Columns.IsBroad(rootObj) ? rootObj.Get<ScrollArea>("All") : rootObj.Get<UIGiftDaily>().SBarList;

    public override bool SetData()
    {
        rootObj.Child("All").Active = Columns.IsBroad(rootObj);
        return base.SetData();
    }
}

public sealed class UIGiftLimited : Component
{
    public Text TextTime;
    public SceneObject GoTab, GoPage;
}

/// <summary>The weekly and monthly packs. Sold-out ones are hidden, but the time until the next ones stays visible.</summary>
public sealed class UIGiftLimitedWidegt(SceneObject root) : UIGiftTabWidgetPop(root)
{
    const int LimitedTabs = 4;

    protected override GiftTypeEnum Type => GiftTypeEnum.Common;
    protected override int TabRow => LimitedTabs;
    protected override bool ShowsSoldOut => false;
    protected override SceneObject TabStrip => Parts.GoTab;
    protected override SceneObject List => Parts.GoPage.Children[0].Get<ScrollArea>().Content.SceneObject;

    UIGiftLimited Parts => rootObj.Get<UIGiftLimited>();

    protected override void updateTime()
    {
        base.updateTime();
        Parts.TextTime.Value = TimeLeft;
        rootObj.Child("Clock").Active = !IsEmpty;
    }
}

public sealed class UIGiftRecharge : Component
{
    public ScrollArea SBarTab;
    public SceneObject GoPage;
}

/// <summary>The packs of <see cref="GiftTypeEnum.Diamond"/>. There are none, so the gift centre never shows this page.</summary>
public sealed class UIGiftRechargeWidegt(SceneObject root) : UIGiftTabWidgetPop(root)
{
    const int RechargeTabs = 558;

    protected override GiftTypeEnum Type => GiftTypeEnum.Diamond;
    protected override int TabRow => RechargeTabs;
    protected override SceneObject TabStrip => Parts.SBarTab.Content.SceneObject;
    protected override SceneObject List => Parts.GoPage.Get<ScrollArea>().Content.SceneObject;

    UIGiftRecharge Parts => rootObj.Get<UIGiftRecharge>();
}
