using Dizi.Game.Sprite.Fight;
using Dizi.UI;

namespace Testing;

public sealed class ResultTests
{
    static void Show<T>(PlayDriver game, bool won, int stage) where T : SettlementWindow, new()
    {
        LevelGameData.I.CurrGameLevel = won ? stage + 1 : stage;
        WndMgr.Show<T>(
            SceneBattleManager.I.SettlementData = new UISettlementData { isWin = won, curLv = stage, killedGold = 1280, killedExp = 96 });
        game.Seconds(1.2f);
    }

    [Theory]
    [InlineData(1, "Root/Button_ok")]
    [InlineData(7, "GroupButton/Button_return")]
    [InlineData(7, null)]
    public void The_return_button_and_the_back_key_lead_from_the_result_to_the_chapter_screen(
        int stage, string? button) => Play.AtStage(7, game =>
    {
        Show<UISettlement>(game, won: true, stage);

        if (button == null)
            game.Back();
        else
            game.Click(button);

        game.Within(2, () => WndMgr.IsUIShow<UIGameChapter>());
        Assert.Null(SceneBattleManager.I.SettlementData);
        Assert.False(WndMgr.IsUIShow<UISettlement>());

        game.Seconds(1);
        Show<UISettlement>(game, won: true, stage);
        Assert.True(game.IsShown("Root/Win"));
    });

    [Fact]
    public void A_stage_with_an_empty_chest_still_leads_back() => Play.AtStage(7, game =>
    {
        var stage = CH<CLevel>.I(8)!;
        Show<UISettlement>(game, won: true, stage.Id);
        TableSet.Current = TestTables.Shipped(new CLevel { Id = stage.Id, ShowType = 5, Formation = stage.Formation });

        game.Click("GroupButton/Button_next");

        game.Within(2, () => WndMgr.IsUIShow<UIGameChapter>());
        Assert.False(WndMgr.IsUIShow<UILevel>());
    });

    [Fact]
    public void The_hand_of_the_forced_step_points_at_the_name_of_the_prize() => Play.AtStage(30, game =>
    {
        game.CloseOffers();
        game.SkipGuides();
        Show<UISettlement>(game, won: true, stage: 30);

        game.Within(3, () => LevelScreen.GuideTarget != null);

        Assert.Equal("Your prize", game.Text(LevelScreen.GuideTarget!.Child("UniformText")));
    });

    [Fact]
    public void After_the_last_stage_only_the_way_to_the_road_is_offered() => Play.AtStage(60, game =>
    {
        Show<UISettlement>(game, won: true, stage: 61); // the last stage, repeated
        Assert.Equal("To the road", game.Text("GroupButton/Button_next"));
        Assert.False(game.IsShown("GroupButton/Button_return"));

        game.Click("GroupButton/Button_next");

        game.Within(2, () => WndMgr.IsUIShow<UIGameChapter>());
        Assert.False(WndMgr.IsUIShow<UILevel>());
    });

    [Fact]
    public void A_road_that_ends_with_a_boss_starts_with_a_view_of_the_boss() => Play.AtStage(56, game =>
    {
        Show<UISettlement>(game, won: true, stage: 55);
        game.Back();
        game.Click("Jump");
        game.Click("Exitbtn1");

        game.Within(8, () => game.IsShown("Boss_skeletal"));
    });

    [Fact]
    public void Leaving_a_lost_run_to_get_stronger_first_shows_what_it_earned() => Play.AtStage(22, game =>
    {
        Dizi.GameLevelMgr.I.gameLevel.BeginHangUpRun();
        Dizi.Game.Data.CurrencyGameData.I.AddToSeries(gold: 500, exp: 0);
        WndMgr.Show<UISettlement>(
            SceneBattleManager.I.SettlementData = new UISettlementData { curLv = 23, killedGold = 120, isChangeHangUpState = true });
        game.Seconds(1.2f);

        game.Click("Content_way/build");
        game.Seconds(1);
        Assert.True(PopupManager.I.IsOnTop<UIHangUpReward>() && !PopupManager.I.IsOnTop<UIEra>());

        game.Click("Root/BG/GetBtn");
        game.Within(3, () => PopupManager.I.IsOnTop<UIEra>());
    });

    [Fact]
    public void The_countdown_of_an_automatic_victory_doesnt_appear_at_the_next_defeat() => Play.AtStage(22, game =>
    {
        var level = Dizi.GameLevelMgr.I.gameLevel;
        level.IsAutoHangUpBattle = true;
        Show<UISettlement>(game, won: true, stage: 21);
        Assert.EndsWith("s)", game.Text("Button_next/time"));
        WndMgr.Hide<UISettlement>();

        level.IsAutoHangUpBattle = false;
        Show<UISettlement>(game, won: false, stage: 22);
        Assert.Equal("", game.Text("Button_ok/time"));
    });

    [Fact]
    public void The_prizes_of_a_chest_are_shown_before_a_new_hero_is_announced() => Play.AtStage(6, game =>
    {
        Show<UISettlement>(game, won: true, stage: 5);
        game.Back();
        game.Click("Jump");
        game.Click("Exitbtn1");

        game.Within(3, () => PopupManager.I.IsOnTop<UIChapterBoxAwardPop>());
        game.Within(1, () => game.IsShown("Cards/2"));
        Assert.Null(PopupManager.I.FindPopup<UIChapterAwardPopHeroNew>());
        game.Within(4, () => PopupManager.I.IsOnTop<UIChapterAwardPopHeroNew>());
    });

    [Fact]
    public void A_player_who_goes_to_the_city_while_a_prize_is_shown_stays_there_when_it_closes() => Play.AtStage(6, game =>
    {
        Show<UISettlement>(game, won: true, stage: 5);
        game.Back();
        MainTabs.Switch(MainMenuConst.CITY);
        game.Seconds(1);
        game.Click("Jump");
        game.Click("Exitbtn1");
        game.Within(3, () => PopupManager.I.IsOnTop<UIChapterBoxAwardPop>());

        Assert.Equal(MainMenuConst.CITY, MainTabs.Current);
        Assert.False(WndMgr.IsUIShow<UIGameChapter>());

        MainTabs.Switch(MainMenuConst.TRAIN);
        game.Within(2, () => WndMgr.IsUIShow<UIGameChapter>());
    });

    /// <summary>At stage 15, the chest also contains a hero and a card.</summary>
    [Theory]
    [InlineData(12)]
    [InlineData(15)]
    public void A_victory_adds_more_loot_to_the_chest(int stage) => LevelScreen.Run(stage, (level, game) =>
    {
        var row = TableSet.Current.Stage(stage);
        var enemies = TableSet.ReadFormation(row.Formation).SelectMany(line => line).Where(enemy => enemy > 0).ToList();
        long inChest = Gold(row.Award);
        long all = inChest + enemies.Sum(enemy => Gold(LocalServer.Board.IsHero(enemy) ? row.LootHero : row.LootArmy));
        Assert.True(inChest > 0);
        level.With(LevelScreen.Unbeatable).WithGold(0).OpenAndSkipAdvice().Fight();
        game.Within(90, () => game.IsShown("Root/Win"));
        game.Seconds(1);
        Tour.Add($"result-{stage}");
        game.Click("GroupButton/Button_next");
        game.Within(5, () => game.IsShown("Jump"));
        game.Seconds(2);
        game.Click("Jump");
        game.Seconds(1);
        Tour.Add($"chest-{stage}");
        game.Click("Exitbtn1");

        game.Within(3, () => Dizi.Game.Data.CurrencyGameData.I.ResGold == all);
        Assert.Equal(all, game.Player.Assets.Gold);

        static long Gold(List<Cfg.Cm.CValTypId_isi> loot) => loot.Where(part => part.Id == Cfg.CfgConst.GoldId).Sum(part => (long)part.Val);
    }, window: true, name: $"chest{stage}");

    [Fact]
    public void Tour_of_the_results() => Play.AtStage(7, game =>
    {
        Show<UISettlement>(game, won: true, stage: 9);
        Tour.Add("result-win");

        // This stage pays a chest that opens after some time.
        Show<UISettlement>(game, won: true, stage: 13);
        Tour.Add("result-win-chest");
        Assert.True(game.IsShown("Content/Soldier"));

        Show<UISettlement>(game, won: false, stage: 9);
        Tour.Add("result-loss");
        WndMgr.Hide<UISettlement>();

        game.Player.Raise(new StageWon(game.Player.Progress.Stage = 11));
        Show<UISpecialSettlement>(game, won: true, stage: 9);
        game.Click("Root/Button_ok");
        game.Within(2, () => WndMgr.IsUIShow<UISpecialLevelChapter>());
        game.Seconds(1);
        Tour.Add("special-levels");
    }, window: true);

    [Fact]
    public void A_loss_before_the_city_opens_says_which_stage_opens_it() => Play.AtStage(2, game =>
    {
        Show<UISettlement>(game, won: false, stage: 2);

        Assert.Equal("Opens after stage 2", game.Text("Content_way/build/unlock/txt"));
    });

    /// <summary>Line-ups have room for more heroes than the board has.</summary>
    [Theory]
    [InlineData(60, false)]
    [InlineData(100_000, true)]
    public void After_a_loss_training_heroes_is_suggested_only_if_it_helps_the_board(
        int experience, bool isAdvised) => Play.AtStage(17, game =>
    {
        var board = game.Player.Camp.Cells.Where(Board.IsHero).ToList();
        long beginner = game.Player.Heroes.All.First(hero => hero.level == 1 && !board.Contains(hero.heroId)).heroId;
        MessageMgr.Send(new LineupEditReq { list = [new() { index = 1, heroIDs = [beginner] }] });
        foreach (var piece in PlayerAssetsMgr.I.GetItemListByClass("item_equip"))
            game.Feature<AssetFeature>().Set(game.Player, Amount.Item(piece.ConfigID, 0));
        game.Feature<AssetFeature>().Set(game.Player, Amount.HeroExp(experience));
        game.Frames(3);
        Assert.True(HeroGameData.I.GetHeroById(beginner)!.CheckShowGreenLvUpArrow());

        Assert.Equal(isAdvised, ArmyAdvice.BestFirst().Contains(ArmyHelp.TrainHeroes));
    });

    [Fact]
    public void Heroes_on_the_board_can_also_grow_at_the_altar() => Play.AtStage(30, game =>
    {
        game.Feature<AssetFeature>().Set(game.Player, Amount.HeroExp(0));
        foreach (var piece in PlayerAssetsMgr.I.GetItemListByClass("item_equip"))
            game.Feature<AssetFeature>().Set(game.Player, Amount.Item(piece.ConfigID, 0));
        game.Frames(3);

        var leaders = game.Player.Altar.StageHeros;
        long other = game.Player.Heroes.All.First(hero => !leaders.Contains(hero.heroId)).heroId;

        Assert.False(HeroGameData.I.CanBoardImprove(leaders));
        Assert.True(HeroGameData.I.CanBoardImprove([other]));
    });

    [Fact]
    public void A_loss_leads_to_the_castle_also_while_it_cannot_be_raised() => Play.AtStage(5, game =>
    {
        var techs = Dizi.Game.Data.BuildingTechData.I;
        while (techs.HasLevelToResearch()) techs.Find(Cfg.TechType.Castle)!.CurLevel++;
        Show<UISettlement>(game, won: false, stage: 5);

        game.Click("Content_way/build");
        game.Within(3, () => game.IsShown("Root/Page_Castle"));
    });
}
