namespace Client.Tests;

public sealed class PrizeTests
{
    const int Lamplighter = 1005001;

    [Fact]
    public void Tour_in_which_each_button_closes_its_window() => WindowStage.Run(stage =>
    {
        var chest = new CLevel
        {
            Id = 8,
            ShowType = 3,
            Award = [new() { Typ = "vm", Id = CfgConst.GoldId, Val = 2500 }, .. CH<CLevel>.I(10)!.Award],
        };
        Show<UIChapterAwardPop>("soldier", Stage(4), "Root/exit");
        Show<UIChapterAwardPop>("city", new UIChapterAwardData { levelCfg = new() { Id = 3, ShowType = 2 } });
        Show<UIChapterAwardPop1>("chest", new UIChapterAwardData { levelCfg = chest }, "Root/exit");
        Show<UIChapterAwardPopBoss>(
            "boss", new UIChapterAwardPopBossData { bossHeroId = CH<CLevel>.I(60)!.Boss!.Id, levelId = 60 }, "CommonBtn");
        Show<UIChapterAwardPopHero>("hero", new UIChapterAwardDataHero { heroId = Lamplighter, showBattleFlag = true });
        Show<UIChapterAwardPopHeroNew>("hero-joined", new UIChapterAwardPopHeroNewData { heroId = Lamplighter }, "CommonBtn");
        Show<UIChapterHeroShow>("soldier-joined", Stage(24), "CommonBtn");
        Show<UIChapterAwardPopCard>("item", null, "CommonBtn");
        Show<UIChapterEra1Finish>("era", null, "CommonBtn");
        Show<UILevelLimit>("limit", new UILevelLimit.CreateData { level = 21 }, "black_bg/touch");
        Show<LevelUpPanel>("level-up", null, "Content/Button");
        Show<UIChapterCityShow>("city-opened", null);
        Show<UIChapterBoxAwardPop>("chest-opened", Stage(5));
        stage.OpenWindow<UILevelTips>();
        Testing.Tour.Add("prize-banner");

        void Show<T>(string name, object? data, string? button = null) where T : BasePopup
        {
            var popup = stage.OpenPanel<T>(data);
            Testing.Tour.Add($"prize-{name}");
            if (button == null)
                popup.Close();
            else
                stage.Click(button);
            stage.Settle();
            Assert.False(PopupManager.I.AnyPopup);
        }
    }, window: true);

    [Fact]
    public void The_battle_button_closes_the_preview_and_calls_back_once() => WindowStage.Run(stage =>
    {
        int calls = 0;
        int battles = 0;
        var data = Stage(4);
        data.callBackFn = () => calls++;
        EventMgr.RegisterEvent(TEventType.FightBtnClick, () => battles++, this);

        for (int i = 0; i < 2; i++)
        {
            stage.OpenPanel<UIChapterAwardPop>(data);
            stage.Click("Root/Train");
            stage.Settle();
        }

        Assert.Equal(1, calls);
        Assert.Equal(2, battles);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void The_hero_preview_names_the_stage_that_awards_the_hero() => WindowStage.Run(stage =>
    {
        StageAwards.Preview(CH<CLevel>.I(5)!);

        var popup = stage.WaitFor<UIChapterAwardPopHero>();

        Assert.Contains("stage 5", popup.sceneObject.Get<Text>("PrizeOf").Value);
        Testing.Tour.Add("prize-hero-preview");
    }, window: true);

    [Fact]
    public void Any_click_closes_a_drawn_hero_and_requests_the_next_card() => WindowStage.Run(stage =>
    {
        int asked = 0;
        EventMgr.RegisterEvent(TEventType.ShowNextCardEffect, () => asked++, this);
        stage.OpenPanel<UIChapterAwardPopHero>(new UIChapterAwardDataHero { heroId = Lamplighter, isHeroCard = true, isSendEvent = true });
        Assert.False(stage.IsShown("Train"));

        stage.Tap(stage.PositionOf("Tips_des"));
        stage.Settle();

        Assert.Equal(1, asked);
        Assert.False(PopupManager.I.AnyPopup);
    });

    [Fact]
    public void The_award_popups_and_the_level_banner_close_by_themselves() => WindowStage.Run(stage =>
    {
        stage.OpenPanel<UIChapterCityShow>();
        stage.Until(() => !PopupManager.I.AnyPopup);
        stage.OpenPanel<UIChapterBoxAwardPop>(Stage(5));
        stage.Until(() => !PopupManager.I.AnyPopup);
        stage.OpenLayer<UIChapterTask>(new UIChapterTaskData { isPlayChapterTaskUnlockEffect = true });
        stage.Until(() => !PopupManager.I.AnyPopup);

        for (int i = 0; i < 2; i++)
        {
            stage.OpenWindow<UILevelTips>();
            stage.Until(() => !WndMgr.IsUIShow<UILevelTips>());
        }
    });

    static UIChapterAwardData Stage(int id) => new() { levelCfg = CH<CLevel>.I(id)! };
}
