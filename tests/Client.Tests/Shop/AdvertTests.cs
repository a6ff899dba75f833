namespace Client.Tests;

/// <summary>The game shows no adverts, so their windows are tested with sample rows.</summary>
public class AdvertTests
{
    const int Group = 7;

    [Fact]
    public void Tour_of_the_free_gifts() => WindowStage.Picture("adverts", stage =>
    {
        Prepare();
        UnLockGameData.I.RefreshData(20);
        AdShopGameData.I.AreAdsEnabled = true;
        var page = stage.OpenTemplate("Shop/UIGift").Child("Root/Shop/Content/AdShop");
        page.Active = true;
        new AdShopWidget(page).SetData();
    });

    /// <summary>The player watched the second of five adverts a minute ago.</summary>
    [Fact]
    public void The_card_window_lists_free_gifts_if_there_are_any() => WindowStage.Run(stage =>
    {
        Prepare();
        AdShopGameData.I.AreAdsEnabled = true;
        UnLockGameData.I.RefreshData(20);
        AdShopGameData.I.UpdateAdShopData(new() { CfgID = Group, Limit = 2, Timestamp = GameTime.Time - 60_000 });
        stage.OpenPanel<UIMonthCard>(new UIMonthCardPopData { cardEnum = MonthCardEnum.Ad });
        Tour.Add("month-card-adverts");

        Assert.Equal(4, stage.All("Adverts/Reward").Single().Children.Count(row => row.Active));
        Assert.False(stage.IsShown("Root/Cards"));
        Assert.Equal("04:00", stage.Text("Reward/1/Note/Text")[^5..]);
        Assert.True(stage.IsShown("Reward/4/UnLock") && !stage.IsShown("Reward/4/Button"));
        stage.Seconds(241);
        Assert.Equal("2/5", stage.Text("Reward/1/Note/Text"));
        stage.Click("Reward/4");
        Assert.Equal(LocalizationMgr.Format("System_Adshop_text_9", 50), stage.Toast);
    }, window: true);

    [Fact]
    public void A_wounded_line_up_is_offered_an_advert_before_the_bandages() => WindowStage.Run(stage =>
    {
        Prepare();
        AdShopGameData.I.AreAdsEnabled = true;
        LineUpGameData.I.Init();
        MessageMgr.Notify(typeof(LineupsNtf), new LineupsNtf
        {
            lineups = [new() { id = 8, combatPower = 5, combatPowerMax = 10, recoverTime = GameTime.Time + 60_000 }],
        });

        UIHero_Cure.Open(LineUpGameData.I.GetLineUpDataById(8));
        stage.Settle();
        Tour.Add("line-up-advert");
        Assert.Equal(("(0/5)", "x0"), (stage.Text("Item1/Count"), stage.Text("Item2/Count")));

        MessageMgr.Notify(typeof(RePowerAdvAck), new RePowerAdvAck { errCode = ErrCodeLineupRePowerAdvCD });
        Assert.Equal(LocalizationMgr.Get("ERRCODE_lineuprepoweradvcd"), stage.Toast);
    }, window: true);

    [Fact]
    public void Without_adverts_no_advert_offer_is_available() => WindowStage.Run(_ =>
    {
        Prepare();
        Assert.True(AdShopGameData.I.CheckAdError(Group));
        Assert.Null(AdShopGameData.I.GetAdGroupData(Group));
    });

    [Theory]
    [InlineData(5, 0, false)]
    [InlineData(6, 0, false)]
    [InlineData(1, 0, true)]
    [InlineData(1, 100, false)] // the next one comes after 300 s
    [InlineData(1, 301, true)]
    public void An_advert_needs_a_remaining_view_and_a_pause_after_the_last_one(
        int seen, int secondsAgo, bool expected) => WindowStage.Run(_ =>
    {
        var group = new AdShopData(new CADShopGroup { Id = Group, Limit = 5, Interval = 300 });
        group.SyncAdShopData(seen, secondsAgo == 0 ? 0 : GameTime.Time - secondsAgo * 1000);

        Assert.Equal(expected, group.IsCanGetAd(popTips: false));
    });

    [Theory]
    [InlineData(AdEventEnum.SpeedGame, 3, 3)]
    [InlineData(AdEventEnum.SummonHero, 0, 1)]
    [InlineData(AdEventEnum.SummonCoinEnemy, 5, 1)] // its monsters come only once
    public void The_effect_of_an_advert_offer_ends_after_its_last_level(AdEventEnum kind, int levels, int expected) => WindowStage.Run(_ =>
    {
        var offer = AdEventGameData.I;
        offer.Cfg = new CEvents { Id = 1, Type = (int)kind, Duration = levels };

        int ended = 0;
        do
        {
            offer.CountLevel();
            ended++;
        }
        while (!offer.CheckAdEventIsOver());

        Assert.Equal(expected, ended);
    });

    [Fact]
    public void An_offer_that_wasnt_accepted_ends_with_the_level() => WindowStage.Run(stage =>
    {
        const int speed = 106001;
        stage.OpenPanel<UIAdEventPop>(new UIAdEventPopData { adEventId = speed });
        AdEventGameData.I.Cfg = CH<CEvents>.I(speed);

        AdEventGameMgr.I.CheckOrClearAdEvent();
        stage.Settle();

        Assert.False(PopupManager.I.AnyPopup);
        Assert.Null(AdEventGameData.I.Cfg);
        Assert.Equal(1, AdEventGameData.I.OriginTimes);
    });

    [Fact]
    public void The_extra_monsters_of_an_offer_disappear_with_it() => WindowStage.Run(_ =>
    {
        var coins = CH<CEvents>.I(102001)!;
        var speed = CH<CEvents>.I(106001)!;
        AdEventGameMgr.I.Take(coins);
        Assert.Equal(coins.Param1, AdEventGameData.I.OriginAddMonsterCount);

        AdEventGameMgr.I.OnAdEventEndReq(speed.Id, succeed: false, speed.Type, param: 0);
        AdEventGameMgr.I.Take(speed);

        Assert.Equal(0, AdEventGameData.I.OriginAddMonsterCount);
    });

    /// <summary>An advert is due before every tenth stage from the twentieth on, ten minutes after the last one at the earliest.</summary>
    [Theory]
    [InlineData(19, 601, true)]
    [InlineData(19, 599, false)]
    [InlineData(18, 601, false)]
    [InlineData(9, 601, false)]
    public void A_full_screen_advert_is_due_at_some_stages(int stageWon, int secondsSinceLast, bool expected) => WindowStage.Run(_ =>
    {
        InterstitialAdGameData.I.StartTime();
        for (int frame = 0; frame < secondsSinceLast * 4; frame++) Host.Step(.25f);
        LevelGameData.I.CurrGameLevel = stageWon;

        Assert.Equal(expected, InterstitialAdGameData.I.CanShowAd());
    });

    static void Prepare()
    {
        TableSet.Current = TestTables.Shipped(
        [
            new CADShopGroup { Id = Group, Limit = 5, Interval = 300 },
            .. Enumerable.Range(1, 4).Select(number => new CADShop
            {
                Id = number, Group = Group, MonthCard = 1, Type = 3, Param1 = number * 5, ShowType = AssetType.Vm,
                ShowIcon = ConfigID.VM_Diamond,
                Name = "Gift_tab_diamonds", Openlevel = number == 4 ? 50 : 0,
            }),
            new CADShop { Id = ShopLogicConfig.Power_AdID, Group = Group },
        ]);
        AdShopGameData.I.InitData();
    }
}
