using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

public sealed class LevelTests
{
    const int HeroStage = 5;
    const string Charges = "Spawn/num/text";

    /// <summary>They live long and win slowly.</summary>
    static readonly long[] Sturdy = [Shield + 4];

    static Vector2 OnTheField => new(Screen.Width * .5f, Screen.Height * .4f);

    [Fact]
    public void A_hero_on_the_board_fights_with_the_skill_that_he_has_learnt_since() => LevelScreen.Run(30, (level, game) =>
    {
        long id = level.GiveHero();
        level.With([id, Shield]).Open();
        int before = Skill();
        game.Click("Root/ReturnButton");
        game.Seconds(1);

        var hero = game.Player.Heroes.Find(id)!;
        hero.level = 61;
        game.Player.Send(new HeroInfoNtf { heroes = [hero] });
        level.OpenPastAdvice();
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
        level.PutCardAway();
        level.FollowGuide("MergePair");
        game.MoveTo(PlaceOf(Archer, skip: 1));
        game.Frames(2);
        Assert.True(game.IsShown("GuideFinger/Root/Hand"));
        Assert.True(game.Player.Assets.Gold < gold);
        Assert.Equal(4, Field.ClientCamp.GetFormation().Count(cell => cell.armyId != 0 && cell.formationSceneObject!.Active));

        game.Player.Camp.BestLevels.Clear();
        level.Drag(PlaceOf(Archer), PlaceOf(Archer, skip: 1));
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
    public void Who_drags_as_soon_as_the_guide_shows_a_pair_merges_it() => Play.AtStage(2, game =>
    {
        var level = new LevelScreen(game).With([Archer, Archer]);
        level.FollowGuide("Menu/Train");
        game.Until(() => game.IsShown(Start));
        level.FollowGuide("DrawCard");
        level.PutCardAway();
        game.Within(5, () => GuideTarget.Alive?.Name == "MergePair");
        game.Seconds(.5f);

        level.Drag(PlaceOf(Archer), PlaceOf(Archer, skip: 1));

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
        Assert.Equal((1, "0"), (Clock.Scale, game.Text(Charges)));
    });

    [Fact]
    public void Enter_begins_no_fight_with_unspent_gold_until_the_player_has_touched_the_board() => Run(9, (level, game) =>
    {
        level.With(Sturdy).WithGold(500_000).OpenPastAdvice();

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
    public void Enter_alone_leads_a_new_player_to_the_first_victory() => Play.AtStage(1, game =>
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
    public void Enter_merges_before_it_fights_and_whoever_leaves_with_a_lifted_card_keeps_it() => Run(4, (level, game) =>
    {
        level.With([Archer, Archer]).WithGold(0).OpenPastAdvice();
        game.Keys("Enter");
        Assert.Equal([Archer + 1L], level.Cells.Where(unit => unit > 0));
        game.Seconds(2);
        if (WndMgr.IsUIShow<UISoldierMaxUpgrade>()) game.Keys("Enter");

        game.Press(PlaceOf(Archer + 1));
        game.MoveTo(PlaceOf(0));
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
        var hand = game.PlaceOf(GuideTarget!);

        game.Keys("Enter");

        var called = Dizi.GameLevelMgr.I.playerArmy.runtimeSpawnArmyFormation.Single().GetMatrixActors()[0];
        var place = Dizi.GameInstance.MainCamera!.WorldToScreen(called.WorldPos).XY;
        Assert.True(Vector2.Distance(hand, place) < Screen.Height * .2f, $"The hand points at {hand}, the soldiers stand at {place}.");
    });

    [Fact]
    public void A_click_on_the_field_spends_a_charge_but_a_swipe_or_a_button_does_not() => Run(4, (level, game) =>
    {
        level.With(Sturdy).Open().Fight();
        game.Seconds(1.2f);
        int soldiers = int.Parse(game.Text("SelfCount/Text"));

        game.Drag(OnTheField, OnTheField + new Vector2(60, 0));
        game.Click("BattleIn/Pause");
        game.Seconds(30);
        game.Click("Pause/Continue");
        Assert.Equal("1", game.Text(Charges));

        game.Tap(OnTheField);
        game.Tap(OnTheField);
        Assert.Equal(("0", $"{soldiers + 1}"), (game.Text(Charges), game.Text("SelfCount/Text")));
    });

    [Fact]
    public void A_reinforcement_is_the_soldier_that_the_castle_offers_when_the_fight_begins() => Run(4, (level, game) =>
    {
        level.With(Sturdy).Open().OpenBag();
        game.Feature<TechFeature>().SetLevels(game.Player, (type, now) => type == Cfg.TechType.Castle ? 12 : now);
        game.Back();
        game.Seconds(.5f);

        level.Fight();
        game.Tap(OnTheField);

        Assert.Equal(Archer + 5, Dizi.GameLevelMgr.I.playerArmy.runtimeSpawnArmyFormation.Single().armyId);
    });

    [Fact]
    public void Escape_pauses_past_the_coin_labels_and_giving_up_reports_nothing() => Run(4, (level, game) =>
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
    public void Leaving_during_the_announcement_starts_no_fight() => Run(HeroStage, (level, game) =>
    {
        level.With(Strong).OpenPastAdvice();
        game.Click(Start);
        game.Seconds(1);
        Assert.True(game.IsShown("UIBossCome"));

        game.Back();
        game.Seconds(3);

        Assert.False(Battle.IsInBattle);
        Assert.Empty(game.Recorder.All<AdventureStageStartReq>());
    });

    [Fact]
    public void A_start_that_is_refused_after_the_announcement_brings_the_buttons_back() => Run(HeroStage, (level, game) =>
    {
        level.With(Strong).OpenPastAdvice();
        game.Click(Start);
        game.Seconds(1);
        WndMgr.Get<UILevel>()!.SetLockBtnStartGameWar();
        game.Seconds(2);

        Assert.True(!Battle.IsInBattle && game.IsShown("Root/ReturnButton"));
        level.Fight();
    });

    [Theory]
    [InlineData("", true)]
    [InlineData(Draw, false)]
    [InlineData(Start, false)]
    public void A_new_best_soldier_is_celebrated_unless_the_player_goes_on_at_once(string next, bool isCelebrated) =>
        Run(HeroStage, (level, game) =>
    {
        level.With([Archer + 2, Archer + 2]).OpenPastAdvice();
        game.Player.Camp.BestLevels.Clear();
        game.Drag(PlaceOf(Archer + 2), PlaceOf(Archer + 2, skip: 1));
        if (next != "") game.Click(next);
        game.Seconds(1.5f);

        Assert.Equal(isCelebrated, WndMgr.IsUIShow<UISoldierMaxUpgrade>());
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
    public void Every_hero_on_the_board_has_his_button() => Run(60, (level, game) =>
    {
        int places = UI.Utils.MenuOepnUtils.GetFormationUnlockHeroCount();
        long[] heroes = [.. Enumerable.Range(1005001, places).Select(level.GiveHero)];
        level.With([.. heroes, .. Unbeatable]).OpenPastAdvice().Fight();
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
        level.OpenPastAdvice().Fight();
        Assert.True(game.IsShown("Auto/On"));
    });

    [Fact]
    public void A_stage_that_needs_a_larger_castle_says_so_and_does_not_start() => Run(4, (level, game) =>
    {
        Cfg.H.CH<Cfg.G.CLevel>.I(4)!.MainCityLevel = 9;
        level.Open();
        game.Click(Start);
        game.Seconds(3);

        Assert.Equal("Castle level 9", game.Text("Confirm/Level_tips"));
        Assert.True(IsOpen<UILevelLimit>() && !Battle.IsInBattle);

        Dizi.Game.Data.BuildingTechData.I.GetBuildingTechByType(Cfg.TechType.Castle)!.EndStamp = Logic.GameTime.Time + 65_000;
        game.Seconds(1);
        Assert.Contains("01:0", game.Text("sp_di/txt"));

        game.Tap(game.PlaceOf("sp_di/txt"));
        game.Seconds(.5f);
        Assert.False(IsOpen<UILevelLimit>());
    });

    [Fact]
    public void The_castle_that_was_too_small_stops_being_in_the_way_once_it_has_grown() => Run(4, (level, game) =>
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
        level.With(Unbeatable).OpenPastAdvice().Fight();
        game.Seconds(1);
        Clock.Scale = 0; // The camera doesn't move by itself.
        game.Frames(2);
        var camera = Dizi.GameInstance.MainCamera!.Transform;
        var place = camera.Position;

        var start = new Vector2(Screen.Width / 2f, height * Screen.Height);
        game.Drag(start, start + new Vector2(Screen.Width * .3f, 0));

        Assert.Equal(pans, camera.Position != place);
    });

    [Theory]
    [InlineData("Card")]
    [InlineData("Hero_up")]
    [InlineData("build")]
    public void A_loss_offers_ways_to_get_stronger(string way) => Run(9, (level, game) =>
    {
        level.With([Archer]).Open().Fight();
        level.SeeLoss();

        game.Click($"Content_way/{way}");

        game.Within(3, () => way switch
        {
            "Card" => GuideTarget.Alive?.Name == "DrawCard",
            "Hero_up" => WndMgr.IsUIShow<UIHeroListNew>(),
            _ => IsOpen<UIEra>(),
        });
    });

    [Theory]
    [InlineData(Shield)]
    [InlineData(Archer)]
    public void After_a_loss_a_hand_tells_whom_to_drag_and_the_first_drag_counts_also_after_a_restart(int dragged) =>
        Run(4, (level, game) =>
    {
        level.With([Archer, Shield, Archer + 1, Archer + 2]).WithGold(0).Open().Lose();
        foreach (bool isRestarted in new[] { false, true })
        {
            if (isRestarted) game.Restart();
            level.Open();
            game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");

            // It waits for who looks elsewhere first.
            game.Click("Root/ReturnButton");
            game.Seconds(1);
            level.Open();
            game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
            game.Seconds(.5f);
            Tour.Add("placing-after-loss");
            int before = CellOf(dragged);
            level.Drag(PlaceOf(dragged), PlaceOf(0));

            Assert.NotEqual(before, CellOf(dragged));
        }

        // The archer was to leave the front, and others are to follow him. Who has an answer of his own is left alone.
        game.Seconds(1);
        Assert.Equal(dragged == Archer, GuideTarget != null);
    }, window: true);

    [Theory]
    [InlineData(0, "Place soldiers", "Sturdiest")]
    [InlineData(5000, "Draw soldiers", "DrawCard")]
    public void The_result_says_why_it_was_lost_and_leads_to_what_helps_most_where_no_hand_swallows_a_drag(
        int gold, string way, string target) => Run(17, (level, game) =>
    {
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3, .. game.Player.Heroes.All.Select(hero => hero.heroId).Take(2)]).WithGold(gold).Open();
        for (int i = 0; i < 2; i++)
        {
            level.Fight();
            level.SeeLoss();
            game.Seconds(1);
            Assert.EndsWith(".", game.Text("Group_cont/Story"));
            Assert.Equal(way, game.Text("Root/Button_way"));
            Tour.Add("result-why");
            game.Click("Root/Button_way");
            game.Within(3, () => GuideTarget.Alive?.Name == target);

            int before = CellOf(Archer + 1);
            level.Drag(PlaceOf(Archer + 1), PlaceOf(0, skip: 5));
            Assert.NotEqual(before, CellOf(Archer + 1));
            game.Seconds(1);
            Assert.Null(GuideTarget);
        }
    }, window: true);

    /// <summary>
    /// First how to place his people, which is what the stage asks, and once more if he hasn't tried it; then who else could help. Gold for half
    /// an army comes before all.
    /// </summary>
    [Theory]
    [InlineData(0, "Sturdiest", "Sturdiest", "Barracks")]
    [InlineData(5000, "DrawCard", "Sturdiest", "Sturdiest")]
    public void Who_goes_on_losing_a_stage_hears_two_kinds_of_advice(int gold, params string[] targets) => Run(19, (level, game) =>
    {
        level.GiveHero();
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3]).WithGold(gold).Open();
        foreach (string target in targets)
        {
            level.Lose();
            level.WithGold(gold).Open();
            game.Within(3, () => GuideTarget.Alive?.Name == target);
            Assert.Equal(gold > 0 && target == "Sturdiest", game.IsShown("DrawCard/Tip"));
            WndMgr.Hide<UIGuid>();
        }
    }, window: true);

    [Theory]
    [InlineData(0, false)]
    [InlineData(100_000, true)]
    public void Who_goes_on_losing_and_can_get_nobody_is_led_to_his_heroes_or_to_where_gold_waits(int experience, bool canTrain) =>
        Run(9, (level, game) =>
    {
        var heroes = game.Player.Heroes.All.Select(hero => hero.heroId);
        level.With([.. heroes, Shield, Shield + 1, Archer, Archer + 1]).WithGold(0).Open().Lose();
        for (int i = 0; i < 2; i++)
        {
            level.Open();
            Assert.False(game.IsShown("DrawCard/Tip"));
            level.WithGold(0).Lose();
        }

        game.Feature<AssetFeature>().Set(game.Player, Amount.HeroExp(experience));
        level.WithGold(0).Open();

        if (canTrain)
        {
            level.FollowGuide("ReturnButton");
            Tour.Add("level-train");
            level.FollowGuide("Menu/Hero");
            game.Within(3, () => WndMgr.IsUIShow<UIHeroListNew>());
            return;
        }

        game.Within(3, () => game.IsShown("DrawCard/Tip"));
        Assert.Equal("Short of gold? Claim the supplies by the roadside.", game.Text("DrawCard/Tip/Text"));
        Tour.Add("level-poor");
    }, window: true);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_result_marks_what_the_board_advises_and_who_draws_reads_the_rest_there(bool isLucky) => Run(9, (level, game) =>
    {
        Dizi.Game.Data.BuildingTechData.I.Find(Cfg.TechType.Castle)!.CurLevel = 1;
        var heroes = game.Player.Heroes.All.Select(hero => hero.heroId);
        level.With([Archer, Archer + 1, Shield, Rider, .. heroes]).WithGold(3000).Open().Fight();
        level.SeeLoss();
        Assert.Equal("Raise the castle", game.Text("Content_way/build/name"));
        Assert.Equal("Card", new[] { "Card", "Hero_up", "build" }.Single(way => game.IsShown($"Content_way/{way}/redPoint")));

        game.Click("Content_way/Card");
        level.FollowGuide("DrawCard");
        if (isLucky) game.Player.Draws.Luck = Dizi.Game.Data.HeroGameData.I.LuckyValue = (int)TableSet.Current.FullLuck - 1;
        game.Click("Card_Pool/Button");
        game.Within(1, () => game.IsShown("Have_Card"));
        if (isLucky)
        {
            game.Seconds(1);
            game.Click("Have_Card/Button_Lucky");
            game.Seconds(1);
            game.Click("Card2/Button");
            game.Seconds(2); // The free one has landed while the others are still on offer.
            game.Back();
        }
        else
        {
            level.PutCardAway();
        }

        game.Within(4, () => GuideTarget.Alive?.Name == "Sturdiest");
        Assert.Equal("You have gold to spare. Click Draw: more soldiers will help here.", game.Text("DrawCard/Tip/Text"));
    });

    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(150, 0, true)]
    [InlineData(150, 100, false)]
    public void The_result_marks_a_draw_only_for_who_has_the_gold_and_the_room(int gold, int camp, bool isMarked) => Run(8, (level, game) =>
    {
        int people = camp > 0 ? Dizi.Game.Data.FormationGameData.I.GetFormation().Count(cell => cell.isUnLock) : 1;
        game.Feature<AssetFeature>().Set(game.Player, Amount.HeroExp(0));
        level.With([.. Enumerable.Repeat((long)Archer, people)], [.. Enumerable.Repeat(Archer, camp)]).WithGold(gold).Open().Fight();
        level.SeeLoss();

        Assert.Equal(isMarked, game.IsShown("Content_way/Card/redPoint") && game.Text("Content_way/Card/name") == "Draw soldiers");
    });

    [Fact]
    public void Who_gives_up_a_fight_hears_how_to_place_his_people() => Run(4, (level, game) =>
    {
        level.With([Archer, Archer + 1, Shield, Rider]).WithGold(0).Open().Fight();
        game.Back();
        game.Click("Pause/Quit");
        game.Seconds(1);

        level.Open();
        game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
    });

    [Fact]
    public void The_advice_after_a_loss_stays_until_all_stand_as_it_wants() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield + 1, Archer + 1, Archer + 2]).WithGold(0);
        Dizi.GameLevelMgr.I.Lost = Dizi.Game.Sprite.Fight.BattleType.LEVEL;
        level.Open();

        // The archers leave the front, one after the other; a click beside them changes nothing.
        game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
        game.Tap(PlaceOf(0));
        for (int moved = 0; moved < 3; moved++)
        {
            game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
            var (soldiers, goal) = Dizi.PlacingAdvice.MoveFor("Guide_lost_4")!.Value;
            level.Drag(Field.PlaceOf(soldiers.posId), Field.PlaceOf(goal!.posId));
        }

        game.Within(3, () => GuideTarget.Alive?.Name == "Confirm");
    });

    [Fact]
    public void A_click_on_its_words_ends_the_advice_after_a_loss_and_one_on_whom_the_hand_drags_leaves_it() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield + 1, Archer + 1, Archer + 2]).WithGold(0);
        Dizi.GameLevelMgr.I.Lost = Dizi.Game.Sprite.Fight.BattleType.LEVEL;
        level.Open();
        game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
        game.Seconds(1);

        game.Tap(game.PlaceOf(GuideTarget!));
        Assert.True(UIGuid.HaveWakeGuid());
        game.Tap(game.PlaceOf(game.Node("guide/Dialog")));
        game.Seconds(1);
        Assert.False(UIGuid.HaveWakeGuid());
        game.Tap(PlaceOf(0));
        game.Seconds(1);
        Assert.False(UIGuid.HaveWakeGuid());
    });

    /// <summary>The enemies stand at the left, and the soldiers fill the front row from the right.</summary>
    [Fact]
    public void The_hand_drags_somebody_of_whom_the_text_speaks_to_where_it_wants_him() => Run(17, (level, game) =>
    {
        level.With([Archer, Rider + 3, Archer + 1, Archer, Rider + 3, Shield, Archer + 2]).Open();
        Assert.Equal([(Shield, 0), (Archer + 2, 0)], new[] { "4", "catapults" }.Select(Move));
        Assert.Null(Dizi.PlacingAdvice.MoveFor("Guide_lost_7")); // It speaks of heroes.

        // Who has nothing to do in front goes right behind.
        level.With([Shield, Archer]);
        Assert.Equal((Archer, 1), Move("4"));

        // The weak are to stand ahead of the strong, and one drag changes both.
        level.With([Archer + 1, Archer + 3, Archer + 2, Archer + 1, Archer + 1, Archer + 2, Archer + 1, Archer, Archer + 2]);
        Assert.Equal((Archer + 3, 1), Move("fire"));

        // Where nobody is of the kind, the strongest do it.
        level.With([Archer, Archer + 1, Archer, Archer, Archer + 1, Archer + 3]);
        Assert.Equal((Archer + 3, 0), Move("4"));

        // A hero goes to the side from which they come.
        level.With([game.Player.Heroes.All.First().heroId, Archer, Archer + 1]);
        var (hero, side) = Dizi.PlacingAdvice.MoveFor("Guide_lost_wing")!.Value;
        Assert.True(hero.IsHero && side!.posId % Dizi.ArmyConfig.PlayerArmyColCellNum > Dizi.ArmyConfig.PlayerArmyColCellNum / 2);

        static (int Soldiers, int Row) Move(string text)
        {
            var (soldiers, goal) = Dizi.PlacingAdvice.MoveFor($"Guide_lost_{text}")!.Value;
            return (soldiers.armyId, goal!.posId / Dizi.ArmyConfig.PlayerArmyColCellNum);
        }
    });

    [Theory]
    [InlineData(4, 1280, 720, "en")]
    [InlineData(7, 720, 1280, "en")]
    [InlineData(17, 720, 1280, "cn")]
    [InlineData(29, 1920, 1080, "cn")]
    public void The_advice_after_a_loss_is_whole_and_covers_nobody(int stage, int width, int height, string language) =>
        Run(stage, (level, game) =>
    {
        game.Resize(width, height);
        LocalizationMgr.SetLocalizationLanguage(language);
        long[] kinds = [Shield + 1, Archer, Rider];
        level.With([.. Enumerable.Range(0, 12).Select(index => kinds[index % 3] + index / 3), .. game.Player.Heroes.All.Select(hero => hero.heroId).Take(2)])
            .WithGold(0);
        Dizi.GameLevelMgr.I.Lost = Dizi.Game.Sprite.Fight.BattleType.LEVEL;

        level.Open();
        game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
        game.Seconds(.5f);
        Tour.Add($"advice-{stage}-{width}-{language}");

        var words = WndMgr.Get<UIGuid>()!.sceneObject.Child("content/guide/Dialog");
        Vector2 least = Spotlight.PixelOf(words.RectTransform, words.RectTransform.Rect.Min),
            most = Spotlight.PixelOf(words.RectTransform, words.RectTransform.Rect.Max);
        Assert.True(Screen.SafeArea.Contains(least) && Screen.SafeArea.Contains(most));
        var people = Dizi.Game.Data.FormationGameData.I.GetFormation().SelectMany(cell => cell.GetMatrixActors())
            .Concat(Dizi.GameLevelMgr.I.gameLevel.actorList)
            .Select(unit => Dizi.GameInstance.MainCamera!.WorldToScreen(unit.MoveComp.WorldPos).XY);
        Assert.DoesNotContain(people, Rect.Between(least, most).Contains);
        var text = words.Get<Text>("Text");
        Assert.Equal(text.Value.Length, text.Layout.Characters.Length);
        Assert.True(text.PreferredHeight <= words.RectTransform.Size.Y);
    }, window: true);

    [Fact]
    public void After_a_loss_the_way_leads_to_whoever_was_called_back_and_not_to_new_soldiers() => Run(6, (level, game) =>
    {
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3]).WithGold(500).Open();
        Common.MessageMgr.Send(new FormationRecallReq());
        game.Frames(3);
        level.Lose();

        level.Open();
        game.Within(3, () => GuideTarget.Alive?.Name == "MergeAll");
    });

    [Fact]
    public void Whose_army_waits_in_the_camp_hears_of_that_before_he_places_the_others() => Run(6, (level, game) =>
    {
        int[] waiting = [Archer, Archer, Archer, Archer, Archer];
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3], waiting).WithGold(500).Open().Lose();

        level.Open();
        game.Within(3, () => GuideTarget.Alive?.Name == "MergeAll");
    });

    [Fact]
    public void Whose_soldiers_could_merge_is_led_there_before_he_draws_more() => Run(6, (level, game) =>
    {
        level.With([.. Enumerable.Repeat((long)Archer, 8)]).WithGold(5000).Open().Fight();
        game.Within(90, () => game.IsShown("Root/Lose") && game.IsShown("Content_way/Card/redPoint"));
        Assert.Equal("Merge soldiers", game.Text("Content_way/Card/name"));
        game.Seconds(1.5f);
        Tour.Add("merge-after-loss");

        game.Click("Content_way/Card");
        level.FollowGuide("MergeAll");
        game.Seconds(2);

        Assert.Equal([Archer + 3], ShownCells.Where(unit => unit > 0));
    }, window: true);

    [Fact]
    public void Who_lets_an_advice_lie_reads_another_one_after_his_next_loss() => Run(6, (level, game) =>
    {
        level.GiveHero();
        level.With([.. Enumerable.Repeat((long)Archer, 8)]).WithGold(0);

        Assert.Equal(["MergeAll", "Barracks", "MergeAll"], Enumerable.Range(0, 3).Select(_ => AdviceAfterLoss()).ToArray());

        string? AdviceAfterLoss()
        {
            Dizi.GameLevelMgr.I.Lost = Dizi.Game.Sprite.Fight.BattleType.LEVEL;
            level.Open();
            game.Within(3, () => GuideTarget != null);
            string? name = GuideTarget?.Name;
            game.Back();
            game.Click("Root/ReturnButton");
            game.Seconds(1);
            return name;
        }
    });

    [Fact]
    public void After_a_loss_heroes_who_wait_in_the_camp_are_pointed_out() => Run(6, (level, game) =>
    {
        level.GiveHero();
        level.With([Archer]).WithGold(0).Open().Lose();

        level.Open();
        game.Seconds(.5f);
        Tour.Add("heroes-after-loss");
        level.FollowGuide("Barracks");
        game.Seconds(1);
        Tour.Add("heroes-after-loss-camp");
        level.FollowGuide("Hero_Page_Button");

        game.Within(2, () => game.IsShown("HorizontalScrollHero/ScrollView"));
    }, window: true);

    [Fact]
    public void Who_has_won_since_a_loss_reads_no_more_advice_even_if_the_program_ended_before_the_result() => Run(6, (level, game) =>
    {
        level.GiveHero();
        level.With([Archer]).WithGold(0).Open().Lose();
        level.With(Unbeatable).OpenPastAdvice().Fight();
        game.Within(60, () => Battle.IsFightDone);

        game.Restart();
        game.UntilHud();
        level.Open();
        game.Seconds(1);

        Assert.Null(GuideTarget);
    });
}
