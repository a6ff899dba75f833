using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

/// <summary>Tests the advice that a player reads after losing a stage, both in the result and above the board.</summary>
public sealed class LossAdviceTests
{
    [Theory]
    [InlineData("Card")]
    [InlineData("Hero_up")]
    [InlineData("build")]
    public void A_loss_offers_ways_to_get_stronger(string way) => Run(9, (level, game) =>
    {
        level.With([Archer]).Open().Fight();
        level.WaitForLoss();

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
    public void After_a_loss_a_hand_shows_whom_to_drag_and_the_first_drag_counts_even_after_a_restart(int dragged) =>
        Run(4, (level, game) =>
    {
        level.With([Archer, Shield, Archer + 1, Archer + 2]).WithGold(0).Open().Lose();
        foreach (bool isRestarted in new[] { false, true })
        {
            if (isRestarted) game.Restart();
            level.Open();
            level.WaitForHandAt("Sturdiest");

            // The advice waits if the player goes somewhere else first.
            game.Click("Root/ReturnButton");
            game.Seconds(1);
            level.Open();
            level.WaitForHandAt("Sturdiest");
            game.Seconds(.5f);
            Tour.Add("placing-after-loss");
            int before = CellOf(dragged);
            level.Drag(PositionOf(dragged), PositionOf(0));

            Assert.NotEqual(before, CellOf(dragged));
        }

        // If the player made the suggested move with the archer, the guide continues with the others. Otherwise it ends.
        game.Seconds(1);
        Assert.Equal(dragged == Archer, GuideTarget != null);
    }, window: true);

    [Theory]
    [InlineData(0, "Place soldiers", "Sturdiest")]
    [InlineData(5000, "Draw soldiers", "DrawCard")]
    public void The_result_explains_the_loss_and_leads_to_the_best_remedy_without_blocking_drags(
        int gold, string way, string target) => Run(17, (level, game) =>
    {
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3, .. game.Player.Heroes.All.Select(hero => hero.heroId).Take(2)])
            .WithGold(gold).Open();
        for (int i = 0; i < 2; i++)
        {
            level.Fight();
            level.WaitForLoss();
            game.Seconds(1);
            Assert.EndsWith(".", game.Text("Group_cont/Story"));
            Assert.Equal(way, game.Text("Root/Button_way"));
            Tour.Add("result-why");
            game.Click("Root/Button_way");
            level.WaitForHandAt(target);

            int before = CellOf(Archer + 1);
            level.Drag(PositionOf(Archer + 1), PositionOf(0, skip: 5));
            Assert.NotEqual(before, CellOf(Archer + 1));
            game.Seconds(1);
            Assert.Null(GuideTarget);
        }
    }, window: true);

    /// <summary>
    /// The advice on placing soldiers comes first, and is repeated once if the player ignored it. Next comes the advice on who else could
    /// help. If there is gold for half an army, the advice to draw soldiers comes before both.
    /// </summary>
    [Theory]
    [InlineData(0, "Sturdiest", "Sturdiest", "Barracks")]
    [InlineData(5000, "DrawCard", "Sturdiest", "Sturdiest")]
    public void Repeated_losses_at_a_stage_bring_two_kinds_of_advice(int gold, params string[] targets) => Run(19, (level, game) =>
    {
        level.GiveHero();
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3]).WithGold(gold).Open();
        foreach (string target in targets)
        {
            level.Lose();
            level.WithGold(gold).Open();
            level.WaitForHandAt(target);
            Assert.Equal(gold > 0 && target == "Sturdiest", game.IsShown("DrawCard/Tip"));
            WndMgr.Hide<UIGuid>();
        }
    }, window: true);

    [Theory]
    [InlineData(0, 4, false)]
    [InlineData(0, 0, false)]
    [InlineData(100_000, 4, true)]
    public void After_repeated_losses_without_new_soldiers_the_advice_leads_to_heroes_or_gold(
        int experience, int hoursOfSupplies, bool canTrain) => Run(9, (level, game) =>
    {
        game.Player.Section<IdleChest>().Emptied = game.Player.NowMilliseconds - hoursOfSupplies * TimeSpan.MillisecondsPerHour;
        MessageMgr.Send(new AutoCollectInfoReq());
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

        if (hoursOfSupplies == 0)
        {
            game.Seconds(3);
            Assert.False(game.IsShown("DrawCard/Tip"));
            return;
        }

        game.Within(3, () => game.IsShown("DrawCard/Tip"));
        Assert.Equal("Short of gold? Claim the supplies by the roadside.", game.Text("DrawCard/Tip/Text"));
        Tour.Add("level-poor");
    }, window: true);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_result_marks_the_same_advice_as_the_board_and_after_a_draw_the_rest_appears_there(
        bool isLucky) => Run(9, (level, game) =>
    {
        Dizi.Game.Data.BuildingTechData.I.Find(Cfg.TechType.Castle)!.CurLevel = 1;
        var heroes = game.Player.Heroes.All.Select(hero => hero.heroId);
        level.With([Archer, Archer + 1, Shield, Rider, .. heroes]).WithGold(3000).Open().Fight();
        level.WaitForLoss();
        Assert.Equal("Upgrade castle", game.Text("Content_way/build/name"));
        Assert.Equal("Card", new[] { "Card", "Hero_up", "build" }.Single(way => game.IsShown($"Content_way/{way}/redPoint")));

        game.Click("Content_way/Card");
        level.FollowGuide("DrawCard");
        if (isLucky)
            game.Player.Draws.Luck = Dizi.Game.Data.HeroGameData.I.LuckyValue = (int)TableSet.Current.FullLuck - 1;
        game.Click("Card_Pool/Button");
        game.Within(1, () => game.IsShown("Have_Card"));
        if (isLucky)
        {
            game.Seconds(1);
            game.Click("Have_Card/Button_Lucky");
            game.Seconds(1);
            game.Click("Card2/Button");
            game.Seconds(2); // The free card has arrived while the others are still on offer.
            game.Back();
        }
        else
        {
            level.DismissDrawnCard();
        }

        game.Within(4, () => GuideTarget.Alive?.Name == "Sturdiest");
        Assert.Equal("You have gold to spare. Click Draw: more soldiers will help here.", game.Text("DrawCard/Tip/Text"));
    });

    [Theory]
    [InlineData(0, 0, false)]
    [InlineData(150, 0, true)]
    [InlineData(150, 100, false)]
    public void The_result_suggests_a_draw_only_to_players_with_gold_and_room(int gold, int camp, bool isMarked) => Run(8, (level, game) =>
    {
        int people = camp > 0 ? Dizi.Game.Data.FormationGameData.I.GetFormation().Count(cell => cell.isUnLock) : 1;
        game.Feature<AssetFeature>().Set(game.Player, Amount.HeroExp(0));
        level.With([.. Enumerable.Repeat((long)Archer, people)], [.. Enumerable.Repeat(Archer, camp)]).WithGold(gold).Open().Fight();
        level.WaitForLoss();

        Assert.Equal(isMarked, game.IsShown("Content_way/Card/redPoint") && game.Text("Content_way/Card/name") == "Draw soldiers");
    });

    [Fact]
    public void Giving_up_a_fight_brings_advice_on_placing_the_soldiers() => Run(4, (level, game) =>
    {
        level.With([Archer, Archer + 1, Shield, Rider]).WithGold(0).Open().Fight();
        game.Back();
        game.Click("Pause/Quit");
        game.Seconds(1);

        level.Open();
        level.WaitForHandAt("Sturdiest");
    });

    [Fact]
    public void The_advice_after_a_loss_stays_until_all_soldiers_are_placed_as_suggested() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield + 1, Archer + 1, Archer + 2]).WithGold(0);
        level.OpenAfterLoss();

        // The archers leave the front one after another. A click beside them changes nothing.
        level.WaitForHandAt("Sturdiest");
        game.Tap(PositionOf(0));
        for (int moved = 0; moved < 3; moved++)
        {
            level.WaitForHandAt("Sturdiest");
            var (soldiers, goal) = Dizi.PlacementAdvice.MoveFor("Guide_lost_4")!.Value;
            level.Drag(Field.PositionOf(soldiers.posId), Field.PositionOf(goal!.posId));
        }

        level.WaitForHandAt("Confirm");
    });

    [Fact]
    public void A_click_on_the_advice_text_closes_it_and_one_on_the_suggested_soldier_doesnt() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield + 1, Archer + 1, Archer + 2]).WithGold(0);
        level.OpenAfterLoss();
        level.WaitForHandAt("Sturdiest");
        game.Seconds(1);

        game.Tap(game.PositionOf(GuideTarget!));
        Assert.True(UIGuid.HaveWakeGuid());
        game.Tap(game.PositionOf(game.Node("guide/Dialog")));
        game.Seconds(1);
        Assert.False(UIGuid.HaveWakeGuid());
        game.Tap(PositionOf(0));
        game.Seconds(1);
        Assert.False(UIGuid.HaveWakeGuid());
    });

    /// <summary>The enemies are on the left, and the soldiers fill the front row from the right.</summary>
    [Fact]
    public void The_guide_drags_a_soldier_mentioned_in_the_text_to_the_suggested_cell() => Run(17, (level, game) =>
    {
        level.With([Archer, Rider + 3, Archer + 1, Archer, Rider + 3, Shield, Archer + 2]).Open();
        Assert.Equal([(Shield, 0), (Archer + 2, 0)], new[] { "4", "catapults" }.Select(Move));
        Assert.Null(Dizi.PlacementAdvice.MoveFor("Guide_lost_7")); // This text is about heroes.

        // A soldier who isn't needed in front moves to the row behind.
        level.With([Shield, Archer]);
        Assert.Equal((Archer, 1), Move("4"));

        // Weak soldiers should stand in front of strong ones, and a single drag swaps the two.
        level.With([Archer + 1, Archer + 3, Archer + 2, Archer + 1, Archer + 1, Archer + 2, Archer + 1, Archer, Archer + 2]);
        Assert.Equal((Archer + 3, 1), Move("fire"));

        // If there is no soldier of the wanted kind, the strongest one is chosen.
        level.With([Archer, Archer + 1, Archer, Archer, Archer + 1, Archer + 3]);
        Assert.Equal((Archer + 3, 0), Move("4"));

        // A hero moves to the side from which the enemies come.
        level.With([game.Player.Heroes.All.First().heroId, Archer, Archer + 1]);
        var (hero, side) = Dizi.PlacementAdvice.MoveFor("Guide_lost_wing")!.Value;
        Assert.True(hero.IsHero && side!.posId % Dizi.ArmyConfig.PlayerArmyColCellNum > Dizi.ArmyConfig.PlayerArmyColCellNum / 2);

        static (int Soldiers, int Row) Move(string text)
        {
            var (soldiers, goal) = Dizi.PlacementAdvice.MoveFor($"Guide_lost_{text}")!.Value;
            return (soldiers.armyId, goal!.posId / Dizi.ArmyConfig.PlayerArmyColCellNum);
        }
    });

    [Theory]
    [InlineData(4, 1280, 720, "en")]
    [InlineData(7, 720, 1280, "en")]
    [InlineData(17, 720, 1280, "cn")]
    [InlineData(29, 1920, 1080, "cn")]
    public void The_advice_after_a_loss_is_fully_visible_and_covers_no_soldier(int stage, int width, int height, string language) =>
        Run(stage, (level, game) =>
    {
        game.Resize(width, height);
        LocalizationMgr.SetLocalizationLanguage(language);
        long[] kinds = [Shield + 1, Archer, Rider];
        var soldiers = Enumerable.Range(0, 12).Select(index => kinds[index % 3] + index / 3);
        level.With([.. soldiers, .. game.Player.Heroes.All.Select(hero => hero.heroId).Take(2)])
            .WithGold(0);

        level.OpenAfterLoss();
        level.WaitForHandAt("Sturdiest");
        game.Seconds(.5f);
        Tour.Add($"advice-{stage}-{width}-{language}");

        var words = WndMgr.Get<UIGuid>()!.sceneObject.Child("content/guide/Dialog");
        var least = RectTransformHelper.PixelOf(words.RectTransform, words.RectTransform.Rect.Min);
        var most = RectTransformHelper.PixelOf(words.RectTransform, words.RectTransform.Rect.Max);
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
    public void After_a_loss_the_advice_leads_to_recalled_soldiers_and_not_to_new_ones() => Run(6, (level, game) =>
    {
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3]).WithGold(500).Open();
        Common.MessageMgr.Send(new FormationRecallReq());
        game.Frames(3);
        level.Lose();

        level.Open();
        level.WaitForHandAt("MergeAll");
    });

    [Fact]
    public void Soldiers_waiting_in_the_camp_are_suggested_before_placement() => Run(6, (level, game) =>
    {
        int[] waiting = [Archer, Archer, Archer, Archer, Archer];
        level.With([Archer, Archer + 1, Archer + 2, Archer + 3], waiting).WithGold(500).Open().Lose();

        level.Open();
        level.WaitForHandAt("MergeAll");
    });

    [Fact]
    public void A_new_player_who_lost_with_soldiers_left_in_the_camp_is_led_to_them() => Run(1, (level, game) =>
    {
        game.Click("Skip_button");
        game.Within(5, () => GuideTarget != null);
        game.Back();
        level.With([Archer], Archer, Archer);
        game.Click("chapter1/sp_di");
        game.Until(() => game.IsShown(Start));
        level.Fight();
        level.WaitForLoss();

        game.Click("Root/Button_way");
        level.FollowGuide("MergeAll");

        game.Within(3, () => ShownCells.Count(unit => unit > 0) == 2);
    });

    [Fact]
    public void A_new_player_who_gave_up_the_first_fight_can_follow_the_advice_to_merge() => Run(1, (level, game) =>
    {
        OpenBoard();
        level.Fight();
        game.Back();
        game.Click("Pause/Quit");
        game.Seconds(1);

        OpenBoard();
        level.FollowGuide("MergeAll");

        game.Within(3, () => ShownCells.Count(unit => unit > 0) == 2);

        void OpenBoard()
        {
            game.Click("Skip_button");
            game.Within(5, () => GuideTarget != null);
            game.Back();
            game.Click("chapter1/sp_di");
            game.Until(() => game.IsShown(Start));
        }
    });

    [Fact]
    public void Merging_is_suggested_before_drawing_more_soldiers() => Run(6, (level, game) =>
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
    public void Ignored_advice_is_followed_by_different_advice_after_the_next_loss() => Run(6, (level, game) =>
    {
        level.GiveHero();
        level.With([.. Enumerable.Repeat((long)Archer, 8)]).WithGold(0);

        Assert.Equal(["MergeAll", "Barracks", "MergeAll"], Enumerable.Range(0, 3).Select(_ => AdviceAfterLoss()).ToArray());

        string? AdviceAfterLoss()
        {
            level.OpenAfterLoss();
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

    /// <summary>All places for heroes are taken, so dragging another one onto the board would be refused.</summary>
    [Fact]
    public void After_a_loss_a_stronger_hero_in_the_camp_can_replace_a_weaker_one_as_shown() => Run(17, (level, game) =>
    {
        var heroes = game.Player.Heroes.All.OrderBy(hero => hero.level).Select(hero => hero.heroId).ToList();
        level.With([Archer, .. heroes.Take(2)]).WithGold(0).OpenAfterLoss();
        level.FollowGuide("Barracks");
        game.Seconds(1);
        Tour.Add("stronger-hero-after-loss");
        Assert.Contains("back into the camp", game.Text("guide/Dialog/Text"));

        level.FollowGuide("Hero_Page_Button");
        game.Seconds(.5f);
        level.Drag(PositionOf(heroes[0]), game.PositionOf("Tittle_Shadow/FormationTitle"));
        game.Click("HorizontalScrollHero/ScrollView/Content/0");
        game.Seconds(.5f);

        Assert.Equal(2, level.Cells.Intersect(heroes.Skip(1)).Count());
    }, window: true);

    [Fact]
    public void A_win_ends_the_advice_even_if_the_program_was_closed_before_the_result() => Run(6, (level, game) =>
    {
        level.GiveHero();
        level.With([Archer]).WithGold(0).Open().Lose();
        level.With(Unbeatable).OpenAndSkipAdvice().Fight();
        game.Within(60, () => Battle.IsFightDone);

        game.Restart();
        game.UntilHud();
        level.Open();
        game.Seconds(1);

        Assert.Null(GuideTarget);
    });
}
