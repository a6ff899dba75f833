using Dizi.Game.Sprite;
using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

public sealed class LevelTests
{
    const int HeroStage = 5;
    const string Charges = "Spawn/num/text";

    /// <summary>A unit that survives for long and wins slowly.</summary>
    static readonly long[] Sturdy = [Shield + 4];

    static Vector2 FieldPoint => new(Screen.Width * .5f, Screen.Height * .4f);

    [Fact]
    public void A_hero_on_the_board_fights_with_a_skill_learnt_since() => LevelScreen.Run(30, (level, game) =>
    {
        long id = level.GiveHero();
        level.With([id, Shield]).Open();
        int before = Skill();
        game.Click("Root/ReturnButton");
        game.Seconds(1);

        var hero = game.Player.Heroes.Find(id)!;
        hero.level = 61;
        game.Player.Send(new HeroInfoNtf { heroes = [hero] });
        level.OpenAndSkipAdvice();
        Assert.True(Skill() > before);

        int Skill() => Dizi.Game.Data.FormationGameData.I.GetFormation()[CellOf(id)].GetMatrixActors()[0].Data.heroSkill!.SkillID;
    });

    [Fact]
    public void The_guides_lead_through_the_first_draw_and_merge_to_a_win() => Play.AtStage(2, game =>
    {
        var level = new LevelScreen(game).With([Archer, Archer, Archer]);
        level.FollowGuide("Menu/Train");
        game.Until(() => game.IsShown(Start));
        game.Seconds(.5f);
        long gold = game.Player.Assets.Gold;

        level.FollowGuide("DrawCard");
        level.DismissDrawnCard();
        level.FollowGuide("MergePair");
        game.MoveTo(PositionOf(Archer, skip: 1));
        game.Frames(2);
        Assert.True(game.IsShown("GuideFinger/Root/Hand"));
        Assert.True(game.Player.Assets.Gold < gold);
        Assert.Equal(4, Field.ClientCamp.GetFormation().Count(cell => cell.armyId != 0 && cell.formationSceneObject!.Active));

        game.Player.Camp.BestLevels.Clear();
        level.Drag(PositionOf(Archer), PositionOf(Archer, skip: 1));
        Assert.Contains(Archer + 1, level.Cells);
        Assert.False(game.IsShown("GuideFinger/Root/Hand"));

        game.Seconds(2);
        game.Click("Black");
        level.Fight();
        game.Within(90, () => Battle.IsFightDone);
        game.Seconds(.8f);
        Assert.Equal(
            ("0", $"{Dizi.Game.Data.CurrencyGameData.I.levelGold}"), (game.Text("EnemyCount/Text"), game.Text("Level/Coin/Count")));

        game.Within(1, () => WndMgr.IsUIShow<UISettlement>());
        Assert.Equal(3, game.Player.Progress.Stage);
    });

    [Fact]
    public void Dragging_as_soon_as_the_guide_shows_a_pair_merges_it() => Play.AtStage(2, game =>
    {
        var level = new LevelScreen(game).With([Archer, Archer]);
        level.FollowGuide("Menu/Train");
        game.Until(() => game.IsShown(Start));
        level.FollowGuide("DrawCard");
        level.DismissDrawnCard();
        game.Within(5, () => GuideTarget.Alive?.Name == "MergePair");
        game.Seconds(.5f);

        level.Drag(PositionOf(Archer), PositionOf(Archer, skip: 1));

        Assert.Contains(Archer + 1, level.Cells);
        Assert.False(UIGuid.HaveWakeGuid() || game.IsShown("GuideFinger/Root/Hand"));
    });

    [Fact]
    public void The_reinforcement_guide_holds_the_fight_until_the_field_is_clicked() => Run(3, (level, game) =>
    {
        level.With(Sturdy).Open().Fight();

        level.FollowGuide("Spawn");
        game.Seconds(.3f);
        Assert.Equal(0, Clock.Scale);

        level.FollowGuide("_PassClickForSpawnGuide");
        game.Seconds(.3f);
        Assert.Equal(1, Clock.Scale);
        Assert.Equal("0", game.Text(Charges));
    });

    [Fact]
    public void Enter_begins_no_fight_with_unspent_gold_until_the_player_has_touched_the_board() => Run(9, (level, game) =>
    {
        level.With(Sturdy).WithGold(500_000).OpenAndSkipAdvice();

        for (int times = 0; times < 3; times++)
        {
            game.Keys("Enter");
            game.Seconds(1);
        }

        Assert.False(Battle.IsInBattle);
        Assert.Equal("You have gold to spare. Click Draw: more soldiers will help here.", game.Text("DrawCard/Tip/Text"));

        game.Tap(new(Screen.Width * .1f, Screen.Height * .3f));
        game.Keys("Enter");
        game.Within(5, () => Battle.IsInBattle);
    });

    [Fact]
    public void After_the_story_Enter_alone_leads_to_the_first_victory() => Play.AtStage(1, game =>
    {
        game.Seconds(1);
        game.Back();
        game.Within(5, () => GuideTarget != null);

        for (int times = 0; times < 40 && game.Player.Progress.Stage == 1; times++)
        {
            game.Keys("Enter");
            game.Seconds(1);
        }

        Assert.Equal(2, game.Player.Progress.Stage);
        Assert.Contains(Archer + 1, game.Player.Camp.Cells);
    });

    [Fact]
    public void Enter_merges_before_it_fights_and_a_card_being_dragged_is_kept_when_leaving() => Run(4, (level, game) =>
    {
        level.With([Archer, Archer]).WithGold(0).OpenAndSkipAdvice();
        game.Keys("Enter");
        Assert.Equal([Archer + 1L], level.Cells.Where(unit => unit > 0));
        game.Seconds(2);
        if (WndMgr.IsUIShow<UISoldierMaxUpgrade>()) game.Keys("Enter");

        game.Press(PositionOf(Archer + 1));
        game.MoveTo(PositionOf(0));
        game.Keys("Enter");
        Assert.False(Battle.IsInBattle);
        game.Back();
        game.Release();
        level.Open();
        Assert.Equal(level.Cells, ShownCells);

        game.Keys("Enter");
        game.Within(5, () => Battle.IsInBattle);
    });

    [Fact]
    public void Enter_calls_the_reinforcement_to_where_the_hand_points() => Run(3, (level, game) =>
    {
        level.With(Sturdy).Open().Fight();
        level.FollowGuide("Spawn");
        game.Within(5, () => GuideTarget.Alive?.Path.EndsWith("_PassClickForSpawnGuide") == true);
        game.Seconds(.3f);
        var hand = game.PositionOf(GuideTarget!);

        game.Keys("Enter");

        var called = Dizi.GameLevelMgr.I.playerArmy.runtimeSpawnArmyFormation.Single().GetMatrixActors()[0];
        var place = Dizi.GameInstance.MainCamera!.WorldToScreen(called.WorldPos).XY;
        Assert.True(Vector2.Distance(hand, place) < Screen.Height * .2f, $"The hand points at {hand}, but the soldiers are at {place}.");
    });

    [Fact]
    public void A_click_on_the_field_spends_a_charge_but_a_swipe_or_a_button_does_not() => Run(4, (level, game) =>
    {
        level.With(Sturdy).Open().Fight();
        game.Seconds(1.2f);
        int soldiers = int.Parse(game.Text("SelfCount/Text"));

        game.Drag(FieldPoint, FieldPoint + new Vector2(60, 0));
        game.Click("BattleIn/Pause");
        game.Seconds(30);
        game.Click("Pause/Continue");
        Assert.Equal("1", game.Text(Charges));

        game.Tap(FieldPoint);
        game.Tap(FieldPoint);
        Assert.Equal(("0", $"{soldiers + 1}"), (game.Text(Charges), game.Text("SelfCount/Text")));
    });

    [Fact]
    public void The_reinforcement_is_the_soldier_offered_by_the_castle_when_the_fight_begins() => Run(4, (level, game) =>
    {
        level.With(Sturdy).Open().OpenBag();
        game.Feature<TechFeature>().SetLevels(game.Player, (type, now) => type == Cfg.TechType.Castle ? 12 : now);
        game.Back();
        game.Seconds(.5f);

        level.Fight();
        game.Tap(FieldPoint);

        Assert.Equal(Archer + 5, Dizi.GameLevelMgr.I.playerArmy.runtimeSpawnArmyFormation.Single().armyId);
    });

    [Fact]
    public void Escape_pauses_the_fight_despite_the_coin_labels_and_giving_up_reports_nothing() => Run(4, (level, game) =>
    {
        level.With(Strong).Open().Fight();
        game.Within(20, () => WndMgr.IsUIShow<GetResources>());
        game.Back();
        Assert.Equal(0, Clock.Scale);

        game.Click("Pause/Quit");
        game.Seconds(20);
        Assert.Equal((1, 0), (Clock.Scale, game.Recorder.All<AdventureStageFinishReq>().Length));

        level.Open().Fight();
        game.Within(60, () => Battle.IsFightDone);
        game.Back();
        game.Within(2, () => WndMgr.IsUIShow<UISettlement>());
    });

    [Fact]
    public void A_fight_that_ends_in_the_frame_of_its_pause_shows_its_result() => Run(4, (level, game) =>
    {
        level.With(Strong).Open().Fight();
        game.Click("BattleIn/Pause");

        Battle.FightEnd(SpriteCampEnum.CAMP_SELF);

        game.Within(3, () => game.IsShown("Root/Win"));
    });

    [Fact]
    public void Leaving_during_the_announcement_starts_no_fight() => Run(HeroStage, (level, game) =>
    {
        level.With(Strong).OpenAndSkipAdvice();
        game.Click(Start);
        game.Seconds(1);
        Assert.True(game.IsShown("UIBossCome"));

        game.Back();
        game.Seconds(3);

        Assert.False(Battle.IsInBattle);
        Assert.Empty(game.Recorder.All<AdventureStageStartReq>());
    });

    [Fact]
    public void A_start_refused_after_the_announcement_restores_the_buttons() => Run(HeroStage, (level, game) =>
    {
        level.With(Strong).OpenAndSkipAdvice();
        game.Click(Start);
        game.Seconds(1);
        WndMgr.Get<UILevel>()!.SetLockBtnStartGameWar();
        game.Seconds(2);

        Assert.True(!Battle.IsInBattle && game.IsShown("Root/ReturnButton"));
        level.Fight();
    });

    [Theory]
    [InlineData("")]
    [InlineData(Draw)]
    [InlineData(Start)]
    public void A_new_best_soldier_of_a_type_is_celebrated_whatever_the_player_does_next(string next) =>
        Run(HeroStage, (level, game) =>
    {
        level.With([Archer + 2, Archer + 2, Shield + 6]).OpenAndSkipAdvice();
        game.Player.Camp.BestLevels.Clear();
        game.Player.Camp.BestLevels[(Shield + 6) / 1000] = 7;
        game.Drag(PositionOf(Archer + 2), PositionOf(Archer + 2, skip: 1));
        if (next != "") game.Click(next);
        if (next == Draw)
        {
            game.Seconds(2);
            Assert.False(WndMgr.IsUIShow<UISoldierMaxUpgrade>());
            WndMgr.Hide<UILotteryPopNew>();
        }

        game.Within(4, () => WndMgr.IsUIShow<UISoldierMaxUpgrade>());
        Assert.False(Battle.IsInBattle);
    });

    [Fact]
    public void A_click_on_start_while_the_celebration_is_loading_starts_no_fight() => Run(HeroStage, (level, game) =>
    {
        level.With([Archer + 2, Archer + 2]).OpenAndSkipAdvice();
        game.Player.Camp.BestLevels.Clear();
        game.Drag(PositionOf(Archer + 2), PositionOf(Archer + 2, skip: 1));
        game.Press(Start);
        game.Within(4, () => WndMgr.Get<UISoldierMaxUpgrade>() is { Showed: true });
        game.Release();

        game.Seconds(2);
        Assert.True(WndMgr.IsUIShow<UISoldierMaxUpgrade>() && !Battle.IsInBattle);
    });

    [Fact]
    public void The_hero_skill_is_taught_when_it_is_first_ready() => Play.AtStage(7, game =>
    {
        var level = new LevelScreen(game);
        level.With([Shield + 6, Shield + 5, Shield + 4, Shield + 3, Shield + 2, level.GiveHero()]).Open().Fight();
        game.Within(20, UIGuid.HaveWakeGuid);
        Assert.True(game.IsShown("Hero1/UIHeroSkillReadyFxFrame"));

        level.FollowGuide("Hero1/Icon");
        game.Seconds(1);

        Assert.Equal(1, Clock.Scale);
        Assert.InRange(game.Node("Hero1/Mask").Get<Image>().Fill, .5f, .999f);
    });

    [Fact]
    public void Every_hero_on_the_board_has_a_button() => Run(60, (level, game) =>
    {
        int places = UI.Utils.MenuOepnUtils.GetFormationUnlockHeroCount();
        long[] heroes = [.. Enumerable.Range(1005001, places).Select(level.GiveHero)];
        level.With([.. heroes, .. Unbeatable]).OpenAndSkipAdvice().Fight();
        game.Seconds(1);
        Tour.Add("level-heroes");

        Assert.Equal(places, game.Node("HeroGroup").Children.Count(button => button.Active));
    }, window: true);

    [Fact]
    public void Auto_fight_spends_charges_by_itself_and_is_remembered() => Run(11, (level, game) =>
    {
        level.With([Shield + 8]).Open().Fight();
        game.Click("BattleIn/Auto");
        game.Within(9, () => game.Text(Charges) == "0");

        game.Back();
        game.Click("Pause/Quit");
        level.OpenAndSkipAdvice().Fight();
        Assert.True(game.IsShown("Auto/On"));
    });

    [Fact]
    public void A_stage_that_requires_a_higher_castle_says_so_and_doesnt_start() => Run(4, (level, game) =>
    {
        Cfg.H.CH<Cfg.G.CLevel>.I(4)!.MainCityLevel = 9;
        level.Open();
        game.Click(Start);
        game.Seconds(3);

        Assert.Equal("Castle level 9", game.Text("Confirm/Level_tips"));
        Assert.True(IsOpen<UILevelLimit>() && !Battle.IsInBattle);

        ulong end = (ulong)(Logic.GameTime.Time / 1000 + 65);
        game.Player.Send(new TechInfoNtf { levelup = [new() { techTp = Cfg.TechType.Castle, endStamp = end }] });
        game.Seconds(1);
        Assert.Contains("01:0", game.Text("sp_di/txt"));

        game.Tap(game.PositionOf("sp_di/txt"));
        game.Seconds(.5f);
        Assert.False(IsOpen<UILevelLimit>());
    });

    [Fact]
    public void A_stage_can_start_once_the_castle_has_reached_the_required_level() => Run(4, (level, game) =>
    {
        Cfg.H.CH<Cfg.G.CLevel>.I(4)!.MainCityLevel = 9;
        level.Open();
        game.Click(Start);
        game.Seconds(1);
        Assert.True(IsOpen<UILevelLimit>());

        game.Feature<TechFeature>().SetLevels(game.Player, (type, now) => type == Cfg.TechType.Castle ? 9 : now);
        game.Seconds(1);
        Assert.False(IsOpen<UILevelLimit>());

        game.Click(Start);
        game.Within(9, () => Battle.IsFighting);
    });

    [Fact]
    public void The_last_stage_can_be_played_again() => Run(61, (level, game) =>
    {
        level.With(Strong).Open();

        Assert.Equal("Stage 60", game.Text("Confirm/Level"));
    });

    [Fact]
    public void The_next_fight_can_begin_without_the_panels_of_the_screen() => Run(4, (level, game) =>
    {
        level.With(Strong).Open();

        WndMgr.Get<UILevel>()!.StartNextInternal();
        game.Within(1, () => Battle.IsFighting);

        Assert.False(game.IsShown("BattleIn/Pause"));
        game.Within(60, () => game.IsShown("Root/Win"));
        Assert.Equal(5, game.Player.Progress.Stage);
    });

    [Theory]
    [InlineData(.5f, true)]
    [InlineData(.05f, false)]
    public void The_camera_follows_a_drag_over_the_field_but_not_one_on_the_bar_below_it(float height, bool pans) =>
        Run(21, (level, game) =>
    {
        level.With(Unbeatable).OpenAndSkipAdvice().Fight();
        game.Seconds(1);
        Clock.Scale = 0; // Keeps the camera from moving by itself.
        game.Frames(2);
        var camera = Dizi.GameInstance.MainCamera!.Transform;
        var place = camera.Position;

        var start = new Vector2(Screen.Width / 2f, height * Screen.Height);
        game.Drag(start, start + new Vector2(Screen.Width * .3f, 0));

        Assert.Equal(pans, camera.Position != place);
    });
}
