using static Testing.LevelScreen;

namespace Testing;

public sealed class SoldierBagTests
{
    static void RecallAll(PlayDriver game)
    {
        game.Click("Buttons/Content/Button2");
        game.Seconds(.6f);
        game.Click(game.All("UniformText/txt1").Single(label => game.Text(label) == "Confirm"));
        game.Seconds(.6f);
    }

    [Fact]
    public void A_card_can_be_placed_by_a_slightly_slipping_click_or_a_drag() => Run(4, (level, game) =>
    {
        level.With([Archer], Shield, Rider).Open();
        var tent = game.Node("Barracks/Img").Get<Animation>();
        Assert.True(tent.IsPlaying);

        level.OpenBag();
        game.Press(Card(0));
        game.MoveTo(game.PositionOf(Card(0)) + new Vector2(4, 2), frames: 3);
        game.Release();
        game.Seconds(.3f);
        Assert.Contains(Rider, level.Cells);

        int cell = CellOf(0, skip: 2);
        level.Drag(game.PositionOf(Card(0)), PositionOf(0, skip: 2));
        Assert.Equal(Shield, level.Cells[cell]);
        Assert.True(game.IsShown("HorizontalScroll/Empty"));

        game.Back();
        game.Seconds(.3f);
        Assert.False(tent.IsPlaying);
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_click_on_a_free_cell_opens_the_camp_if_there_are_soldiers_in_it(bool someoneWaits) => Run(4, (level, game) =>
    {
        level.With([Archer], someoneWaits ? [Shield] : []).Open();

        game.Tap(PositionOf(0, skip: 2));
        game.Seconds(.5f);

        Assert.Equal(someoneWaits, game.IsShown("Root/BarracksInfo"));
    });

    [Fact]
    public void A_double_click_on_the_camp_places_no_soldier() => Run(4, (level, game) =>
    {
        level.With([Shield, Archer], [.. Enumerable.Range(0, 24).Select(i => Archer + i % 6)]).Open();
        var camp = game.PositionOf("Battle/Barracks");
        long[] before = level.Cells.ToArray();

        game.Tap(camp);
        game.Frames(6);
        Assert.Contains("ScrollView/Content", GameDriver.HitAt(camp));
        game.Tap(camp);
        game.Seconds(1);

        Assert.Equal(before, level.Cells);
    });

    [Fact]
    public void A_drag_on_a_message_box_over_the_board_moves_no_soldier() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield]).Open();
        var archer = PositionOf(Archer);
        var shield = PositionOf(Shield);
        long[] before = level.Cells.ToArray();

        UIMsgBox.Push(EMsgBoxType.one, "", "", new MsgBoxBtnParam(""));
        game.Within(3, IsOpen<UIMsgBox>);
        level.Drag(archer, shield);
        Assert.Equal(before, level.Cells);

        game.Back();
        level.Drag(archer, shield);
        Assert.NotEqual(before, level.Cells);
    });

    [Fact]
    public void A_merge_in_the_bag_places_no_soldier_on_the_board() => Run(4, (level, game) =>
    {
        level.With([Shield], Archer, Archer, Archer).Open().OpenBag();

        // Moves the camera so that a cell of the board is behind the card that the other one is dropped on.
        var camera = Dizi.GameInstance.MainCamera!;
        camera.Transform.Position =
            Field.ClientCamp.GetFormation()[CellOf(0)].CenterPosition - 5 * camera.RayAt(game.PositionOf(Card(2))).Direction;
        level.Drag(game.PositionOf(Card(1)), game.PositionOf(Card(2)));

        Assert.Equal(new() { [Archer] = 1, [Archer + 1] = 1 }, level.Cards);
        Assert.Empty(game.Recorder.All<FormationDeployReq>());
    });

    [Fact]
    public void The_camp_shows_how_soldiers_merge() => Run(4, (level, game) =>
    {
        level.With([Shield], Archer, Archer).Open().OpenBag();
        Tour.Add("camp");
        game.Click("Buttons/Content/Rules");
        game.Within(3, () => WndMgr.IsUIShow<Dizi.UI.UIMergeSoldierHint>());
        game.Seconds(2);
        Tour.Add("camp-merging");

        game.Back();
        Assert.False(WndMgr.IsUIShow<Dizi.UI.UIMergeSoldierHint>());
        Assert.True(game.IsShown("Root/BarracksInfo"));
    }, window: true);

    [Fact]
    public void Soldiers_can_be_merged_between_bag_and_board_in_both_directions() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield, Rider], Archer, Shield).Open().OpenBag();
        game.Player.Camp.BestLevels[101] = game.Player.Camp.BestLevels[102] = 9;

        level.Drag(game.PositionOf(Card(0)), PositionOf(Archer));
        level.Drag(PositionOf(Shield), game.PositionOf(Card(0)));

        Assert.Equal([Archer + 1, Rider], level.Cells.Where(unit => unit > 0));
        Assert.Equal(new() { [Shield + 1] = 1 }, level.Cards);
    });

    [Fact]
    public void The_cursor_opens_over_a_soldier_and_closes_while_dragging() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield]).Open();

        game.Point(PositionOf(Archer));
        var over = GameDriver.Hand;
        game.Press(PositionOf(Archer));

        Assert.Equal((Hand.Open, Hand.Closed), (over, GameDriver.Hand));
        game.MoveTo(PositionOf(0));
        game.Release();
        game.Point(PositionOf(0));
        Assert.Equal(Hand.Click, GameDriver.Hand);
    });

    [Fact]
    public void A_card_dragged_over_the_board_keeps_its_own_matches_marked_and_its_own_name() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield, Shield], Archer).Open().OpenBag();
        game.Press(Card(0));
        game.Seconds(.3f);
        game.MoveTo(PositionOf(Shield));
        game.Seconds(.1f);

        int[] marked = [.. Enumerable.Range(0, Camp.CellCount).Where(pos => Dizi.TerrainMgr.I.GetPhalanx(pos)!.selectEff.Active)];
        Assert.Equal([CellOf(Archer)], marked);
        Assert.Equal("Bowmen", game.Text("CloneRoot/LevelIcon/nameBg/text"));
    });

    [Fact]
    public void A_soldier_dropped_on_another_type_goes_into_the_bag_and_can_be_recycled() => Run(4, (level, game) =>
    {
        level.With([Archer, Shield], Rider).Open().OpenBag();
        level.Drag(PositionOf(Shield), game.PositionOf(Card(0)));
        Assert.Equal(1, level.Cards[Shield]);

        long gold = game.Player.Assets.Gold;
        game.Press(Card(1));
        game.Seconds(.3f);
        game.MoveTo(game.PositionOf(Recycle));
        game.Release();
        game.Click("Root/button/right");
        game.Seconds(.3f);

        Assert.Equal(new() { [Rider] = 1 }, level.Cards);
        Assert.True(game.Player.Assets.Gold > gold);
    });

    [Fact]
    public void A_long_list_scrolls_by_wheel_and_a_card_pulled_out_of_it_lifts_at_once() => Run(4, (level, game) =>
    {
        level.With([Archer], [.. Enumerable.Repeat(Rider, 30), .. Enumerable.Repeat(Shield, 12)]).Open().OpenBag();
        Assert.False(game.IsShown(Card(41)));

        game.Wheel(Card(0), -30);
        game.Seconds(1);
        var place = game.PositionOf(Card(37));
        level.Drag(place, PositionOf(0));

        Assert.Contains(Shield, level.Cells);
        Assert.InRange(Vector2.Distance(place, game.PositionOf(Card(37))), 0, 2);
    });

    [Fact]
    public void Escape_during_a_drag_closes_the_bag_and_keeps_the_card() => Run(4, (level, game) =>
    {
        level.With([Archer], Rider).Open().OpenBag();
        game.Press(Card(0));
        game.MoveTo(PositionOf(0));
        game.Back();
        game.Release();
        game.Seconds(.5f);

        Assert.True(game.IsShown(Start));
        Assert.False(game.IsShown("CloneRoot/LevelIcon"));
        Assert.Equal(1, level.Cards[Rider]);
    });

    [Fact]
    public void Recall_and_merge_all_ask_for_confirmation_and_return_everyone_to_the_board() => Run(4, (level, game) =>
    {
        level.With([Shield, Archer, Archer], Archer, Archer).Open().OpenBag();

        RecallAll(game);
        Assert.Single(level.Cells, unit => unit > 0);

        game.Click("Buttons/Content/Button1");
        game.Seconds(.6f);
        Assert.Contains("Merges: 3.", game.Text("TxtInfo"));
        game.Keys("Enter");
        game.Seconds(.6f);

        Assert.Empty(level.Cards);
        Assert.Equal([Shield, Archer + 2], ShownCells.Where(unit => unit > 0));
    });

    /// <summary>This includes the cards in the camp, and needs no confirmation.</summary>
    [Fact]
    public void One_click_on_the_board_merges_all_and_fills_it() => Run(6, (level, game) =>
    {
        level.With([Shield, Archer, Archer, Shield], Archer, Archer, Rider).Open();
        Assert.Equal("4", game.Text("MergeAll/Count/Text"));

        GuideConfig.DoTriigerGuide(TriggerGuideEnum.EnterLevel, "camp");
        level.FollowGuide("MergeAll");
        game.Seconds(1);

        Assert.Equal([Rider, Archer + 2, Shield + 1], ShownCells.Where(unit => unit > 0));
        Assert.False(game.IsShown("MergeAll/Count"));
        Assert.Empty(level.Cards);
        game.Click("MergeAll");
        Assert.Equal("Nothing to merge", game.Toast);
    });

    [Fact]
    public void Soldiers_recalled_before_a_lost_fight_arent_announced_to_return() => Run(4, (level, game) =>
    {
        level.With([Shield, level.GiveHero()]).Open().OpenBag();
        RecallAll(game);

        game.Player.Raise(new FightLost());
        game.Frames(3);
        game.Click("Buttons/Content/Button1");
        game.Seconds(.3f);

        Assert.Equal("Nothing to merge", game.Toast);
    });

    [Fact]
    public void A_recalled_hero_waits_in_the_camp_with_a_red_dot_and_frees_their_cell() => Run(4, (level, game) =>
    {
        level.With([Shield, level.GiveHero()]).Open();
        Assert.False(game.IsShown("Barracks/Red_node"));

        level.OpenBag();
        RecallAll(game);
        game.Back();

        game.Within(2, () => game.IsShown("Barracks/Red_node"));
        Assert.Equal("0 / 2", game.Text("Barracks/DrawSlider/Curr"));
    });

    [Fact]
    public void A_card_without_remaining_matches_or_after_a_recall_shows_no_merge_arrow() => Run(4, (level, game) =>
    {
        level.With([Shield, Archer, Archer], Archer).Open().OpenBag();
        Assert.True(game.IsShown($"{Card(0)}/lvUp"));

        level.Drag(PositionOf(Archer), PositionOf(Archer, skip: 1));
        Assert.Equal([Shield, Archer + 1], level.Cells.Where(unit => unit > 0));
        Assert.False(game.IsShown($"{Card(0)}/lvUp"));

        RecallAll(game);
        Assert.Equal(2, level.Cards.Values.Sum());
        Assert.DoesNotContain([0, 1], card => game.IsShown($"{Card(card)}/lvUp"));
    });

    [Fact]
    public void A_hero_won_on_the_level_screen_is_marked_with_a_red_dot() => Run(4, (level, game) =>
    {
        level.With([Shield, Archer]).Open();
        Assert.False(game.IsShown("Barracks/Red_node"));

        level.GiveHero();

        Assert.True(game.IsShown("Barracks/Red_node"));
        Assert.Equal("0 / 2", game.Text("Barracks/DrawSlider/Curr"));
        level.OpenBag();
        Assert.True(game.IsShown("BarracksInfo/Hero_Page_Button"));
    });

    [Fact]
    public void A_second_hero_of_the_same_army_is_listed_last_and_refused() => Run(4, (level, game) =>
    {
        long[] heroes = [level.GiveHero(), level.GiveHero()];
        level.GiveHero(1005002);
        level.With([Archer]).Open();
        Assert.True(game.IsShown("Barracks/Red_node"));

        level.OpenBag();
        game.Click("Hero_Page_Button");
        level.Drag(game.PositionOf(Card(0)), PositionOf(0));
        game.Click(Card(1));
        game.Seconds(.3f);

        Assert.Single(level.Cells, heroes.Contains);
        Assert.Equal("This hero already has a place", game.Toast);
    });

    [Fact]
    public void A_hero_without_a_free_slot_cannot_even_be_picked_up() => Run(4, (level, game) =>
    {
        long first = level.GiveHero();
        long second = level.GiveHero(1005002);
        long third = level.GiveHero(1005003);
        level.With([first, second, Archer]).Open().OpenBag();
        game.Click("Hero_Page_Button");

        level.Drag(game.PositionOf(Card(0)), PositionOf(second));

        Assert.StartsWith("Call a hero back first.", game.Toast);
        Assert.Contains(second, level.Cells);
        Assert.DoesNotContain(third, level.Cells);
    });

    [Fact]
    public void Heroes_on_the_board_can_swap_places() => Run(40, (level, game) =>
    {
        var (first, second) = (level.GiveHero(), level.GiveHero(1005002));
        level.With([first, second]).Open();
        var (from, to) = (CellOf(first), CellOf(second));

        level.Drag(PositionOf(first), PositionOf(second));

        Assert.Equal((second, first), (level.Cells[from], level.Cells[to]));
    });

    [Fact]
    public void A_hero_whose_symbiont_is_on_the_board_is_locked() => Run(4, (level, game) =>
    {
        Cfg.H.CH<Cfg.G.CR8Hero>.I(1005002)!.SoldiersSymbiosis = 1;
        long major = level.GiveHero(), minor = level.GiveHero(1005002);
        game.Player.Heroes.Find(major)!.SymbiontMinor = minor;
        game.Player.Heroes.Find(minor)!.SymbiontMajor = major;
        Common.MessageMgr.Send(new GetHeroListReq());
        level.With([Archer, minor]).Open().OpenBag();
        game.Click("Hero_Page_Button");

        level.Drag(game.PositionOf(Card(0)), PositionOf(0));
        Tour.Add("level-bag-locked-hero");
        Assert.Equal(Skeln.Localization.LocalizationMgr.Get("Symbiotic_Marching_Tips"), game.Toast);
        Assert.True(game.IsShown("Item/Lock") && !level.Cells.Contains(major));

        level.Drag(PositionOf(minor), game.PositionOf(Card(0)));
        Assert.False(game.IsShown("Item/Lock"));
    }, window: true);
}
