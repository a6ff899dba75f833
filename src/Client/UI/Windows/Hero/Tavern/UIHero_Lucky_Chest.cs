namespace UI;

/// <summary>Lets the player choose a hero in exchange for luck.</summary>
[Popup("Hero/UIHeroLuckyChest")]
public sealed class UIHero_Lucky_Chest : HistoricPopup
{
    const int CardsPerRow = 3;

    [PopupField("Root/Content/List")] SkelnLoopListView list;
    [PopupField("Root/Content/Luck/Text")] Text luck;

    public override bool PopBackEnabled => true;

    /// <summary>Whether the player can choose a hero now.</summary>
    public static bool IsFull => HasEnoughLuck && IsVip;

    static bool IsVip => VipGameData.I.curVipLevel >= TableSet.Current.LuckyChestVip;

    static bool HasEnoughLuck => LPlayer.I.HeroLeftSocre >= TableSet.Current.LuckyChestPrice;

    protected override void OnShown()
    {
        MessageMgr.RegisterMsg<HeroLotteryChooseAck>(this, _ => Refresh());
        Refresh();
        list.MovePanelToItemIndex(0);
    }

    public override void Refresh()
    {
        int price = TableSet.Current.LuckyChestPrice;
        var (full, left) = Math.DivRem(LPlayer.I.HeroLeftSocre, price);
        luck.Value = full > 0 ? $"x{full}  {left}/{price}" : $"{left}/{price}";
        list.SetRows([.. CH<CTavernBox>.RawList().Chunk(CardsPerRow)], FillRow, resetPos: false);
    }

    static void FillRow(SceneObject row, CTavernBox[] boxes)
    {
        var grid = row.Get<UIGrid>();
        grid.Clear();
        foreach (var box in boxes) Fill(grid.AddItem<UIGridItem>().SceneObject, box);
    }

    static void Fill(SceneObject card, CTavernBox box)
    {
        var hero = CH<CR8Hero>.I(box.Award[0].Id)!;
        DrawnHero.ShowHero(card, card.Get<Image>("bg"), hero);
        UIHelper.SetImage(card.Get<Image>("icon"), UIHelper.GetHeroAbilityByKey(hero.SoldiersType), "Attribute");
        card.Child("bg").OnClick(() => UIHero_CardOne.ShowHero(hero));

        card.Child("button").Active = IsFull;
        card.Child("button2").Active = !IsFull;
        card.Child("button").OnClick(() => Ask(box, hero));
        card.Child("button2").OnClick(() => FloatTips.FloatKey(IsVip ? "Tavern_more_luck" : "Need_VIP_LV5_Unlock"));
    }

    static void Ask(CTavernBox box, CR8Hero hero)
    {
        if (MessageMgr.IsAnswerPending(typeof(HeroLotteryChooseAck)) || HeroSupply.OfferRoomIfFull(box.Award.Count)) return;

        UIMsgBox.Ask("", GetChooseQuestion(hero), () => MessageMgr.Ask(new HeroLotteryChooseReq { ID = box.Id }, OnChosen));
    }

    static string GetChooseQuestion(CR8Hero hero)
    {
        string name = LocalizationMgr.Get(hero.Name);
        int price = TableSet.Current.LuckyChestPrice;
        return TableSet.Current.FindJoinStage(hero, LevelGameData.I.CurrGameLevel) is { Id: var stage }
            ? LocalizationMgr.Format("Golden_hero_soon", name, stage, price)
            : LocalizationMgr.Format("Golden_hero_Tips", name, price);
    }

    static void OnChosen(HeroLotteryChooseAck answer)
    {
        if (answer.err != ErrCodeSuccess) return;

        // The player has chosen this hero, so skip the introduction.
        PopupManager.I.ShowPanel<UIGetRewardList>(
            new UIGetRewardListData { rewards = GameUtils.ConvertType(CH<CTavernBox>.I(answer.ID)!.Award) }, priority: Priority.High);
    }
}
