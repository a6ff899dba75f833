using Cfg;
using Cfg.Cm;
using Cfg.H;
using cspb;
using Dizi.UI;
using LocalServer;
using Testing.City;
using Xunit;
using static Testing.Stages.LevelScreen;

namespace Testing.Stages;

/// <summary>Tavern and camp ties aren't built, so these tests open their buttons and send their notices themselves.</summary>
public sealed class SidePanelTests
{
    const string TieHero = "New_hero/sp_hero", Ties = "button_group/BtnCampTie";
    const int Ticket = 3000009;

    [Fact]
    public void The_tavern_wears_a_dot_for_a_free_draw_or_ten_tickets() => Run(9, (level, game) =>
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
            game.Feature<AssetFeature>().Grant(game.Player, [new Amount("item", Ticket, tickets)]);
            game.Seconds(1.1f);
        }
    });

    [Fact]
    public void The_hero_of_the_ties_shows_its_milestones_and_gives_way_once_it_is_claimed() => Run(22, (level, game) =>
    {
        TableSet.Current = TestTables.Shipped(
            new CR8Config { Id = 636, Quintuple = [Entry("1", 0, 3), Entry("2", 0, 5), Entry("3", 0, 1)] },
            new CR8Config { Id = 637, Quintuple = [Entry("hero_reward", 1005004, 1)] });
        Unlock("Unlock_Mercenary_award", "Unlock_Mercenary_Fetters", "City_Tavern");
        CH<CLevel>.I(22)!.ShowType = 6;
        Logic.CampTiesMgr.I.InitData();
        game.Player.Send(new CampTiesRewardNtf { counter = { [1] = 3, [2] = 4 } });
        game.Frames(2);
        level.Open();
        Tour.Add("level-side-buttons");
        Assert.Equal((1, true, false), (game.All("activated").Length, game.IsShown("New_hero/HeroFlag"), game.IsShown(Ties)));

        game.Click(TieHero);
        AssertNotOpenYet(game);
        Assert.False(game.IsShown("New_hero/HeroFlag"));

        level.OpenBag();
        game.Player.Send(new CampTiesRewardNtf { counter = { [1] = 3, [2] = 5 } });
        game.Frames(2);
        game.Back();
        Assert.Equal((2, true), (game.All("activated").Length, game.IsShown("New_hero/HeroFlag")));

        game.Player.Send(new CampTiesClaimAck());
        game.Seconds(3);
        game.Back();
        game.Seconds(1);
        Tour.Add("level-camp-ties");
        Assert.False(game.IsShown(TieHero));
        game.Click(Ties);
        AssertNotOpenYet(game);

        static CValTypId_isi Entry(string type, int id, int value) => new() { Typ = type, Id = id, Val = value };
    }, window: true);

    static void AssertNotOpenYet(PlayDriver game) => Assert.Equal(LocalizationMgr.Get("Common_not_open_yet"), game.Toast);
}
