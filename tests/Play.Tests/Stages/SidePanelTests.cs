using static Testing.LevelScreen;

namespace Testing;

/// <summary>Tests the buttons beside the board that lead to heroes.</summary>
public sealed class SidePanelTests
{
    const string TieHero = "New_hero/sp_hero", Ties = "button_group/BtnCampTie";
    const int Ticket = 3000009;

    [Fact]
    public void The_tavern_shows_a_red_dot_for_a_free_draw_or_ten_tickets() => Run(9, (level, game) =>
    {
        Unlock("City_Tavern");
        CH<CLevel>.I(9)!.ShowType = 6;
        level.Open();
        Assert.True(game.IsShown("Tavern_button/Red_node") && game.IsShown("Tavern_button/Tips_di"));

        Logic.LPlayer.I.LotteryAdvance = new() { freeTimes = 1, lastReceivedSecTs = Logic.GameTime.Time / 1000 };
        Give(9);
        Assert.False(game.IsShown("Tavern_button/Red_node"));

        Give(1);
        Assert.True(game.IsShown("Tavern_button/Red_node"));
        game.Click("Battle/Tavern_button");
        game.WaitFor<UIHero_Upgrade_RecruitHero>();

        void Give(int tickets)
        {
            game.Grant([new Amount("item", Ticket, tickets)]);
            game.Seconds(1.1f);
        }
    });

    [Fact]
    public void Merging_unlocks_a_hero_and_then_the_list_of_camp_ties() => Run(25, (level, game) =>
    {
        double drills = game.Feature<PropertyFeature>().Of(game.Player)(51040);
        Merge(game, (5, 65), (6, 12), (7, 5)); // No soldiers of level 4, but higher ones also count.
        level.Open();
        Tour.Add("level-side-buttons");
        Assert.Equal(4, game.All("activated").Length);
        Assert.True(game.IsShown("New_hero/HeroFlag"));
        Assert.False(game.IsShown(Ties));

        game.ResumeWithoutConnection();
        game.Click(TieHero);
        game.WaitFor<UICampTiesRewardPop>();
        Tour.Add("camp-ties-hero");
        Assert.False(game.IsShown("Foot/Btn_Claim"));
        Merge(game, (8, 1));
        game.Click("Foot/Btn_Claim");
        game.WaitFor<UIChapterAwardPopHeroNew>();
        game.Back();
        game.Seconds(1);
        Assert.False(game.IsShown(TieHero));

        Merge(game, (6, 100), (8, 9));
        game.Click(Ties);
        game.WaitFor<UICampTies>();
        Tour.Add("camp-ties");
        game.Click("Foot/Btn_Next");
        game.Frames(3);
        Assert.Equal("10/32", game.Text("Section/Progress"));
        Assert.Equal(180, game.Feature<PropertyFeature>().Of(game.Player)(51040) - drills);

        game.Back();
        game.Seconds(.5f);
        Assert.True(game.IsShown(Ties));
        Assert.False(game.IsShown($"{Ties}/Red"));
    }, window: true);

    [Fact]
    public void A_guide_finger_points_at_the_hero_unlocked_by_merging() => Run(24, (level, game) =>
    {
        Unlock("Unlock_Mercenary_award");
        Merge(game, (4, 40), (5, 25), (6, 12));
        level.Open();
        Merge(game, (7, 5));
        Assert.Equal(4, game.All("activated").Length);

        level.OpenBag();
        Merge(game, (8, 1));
        game.Click("BarracksInfo/Close");
        game.Seconds(.5f);
        Tour.Add("level-hero-won");
        level.FollowGuide(TieHero);
        game.WaitFor<UICampTiesRewardPop>();
    }, window: true);

    static void Merge(PlayDriver game, params (int Level, int Count)[] made)
    {
        game.Player.Raise(new SoldiersMerged([.. made.SelectMany(each => Enumerable.Repeat(each.Level, each.Count))]));
        game.Frames(3);
    }
}
