/*
 * Tests how a tech is researched: starting, waiting, speeding up with items or diamonds, and being
 * refused. AtStage prepares a player with 660 gold at a given stage, Research builds the request,
 * and Pass or Restart moves the clock towards the end stamp. The expected numbers follow from that
 * starting gold and from the tables that TestPlayer.Owning uses, so a change to either changes
 * them.
 */
using Game.Config;

namespace LocalServer.Tests;

public class ResearchTests
{
    const int Castle = 1, WeaponDrill = 2, ShieldDrill = 3;

    static TestPlayer AtStage(int stage, params Amount[] belongings)
    {
        var player = TestPlayer.Owning([Amount.Gold(660), .. belongings]);
        player.Player.Progress.Stage = stage;
        return player;
    }

    static ResearchCityTechReq Research(int type, bool autoBuy = false) => new() { techTypeId = type, autoBuy = autoBuy };

    [Fact]
    public void The_level_rises_only_when_the_time_is_up_and_the_full_list_comes_last()
    {
        var player = AtStage(8);

        var answer = player.Ask<ResearchCityTechAck>(Research(WeaponDrill));
        Assert.Equal(1, answer.tech.level);
        Assert.Equal((ulong)player.Player.NowSeconds + 30, answer.endStamp);
        // The first step of this drill costs 290 of the 660 gold.
        Assert.Equal(370, player.Player.Assets.Gold);
        // The server is down for 29 of the 30 seconds, so the research must still be listed as
        // running. The single second that follows completes it.
        Assert.Single(player.Restart(secondsDown: 29).Ask(new GetTechInfoReq()).levelup);
        player.Pass(1);

        Assert.Equal(("TechLevelUpTimeOverNtf", "TechInfoNtf"), (player.Names[0], player.Names[^1]));
        Assert.Equal([1, 2, 1], player.Got<TechInfoNtf>().cityTechs.Select(tech => tech.level));
        Assert.Equal(300, player.Got<PropNtf>().propMap[GrowthTables.DamageDealt]);
        Assert.Equal(250, player.Got<PowerNtf>().powers.Single(power => power.cfgID == PowerConst.SCIENCE_POWER).val);
    }

    [Fact]
    public void A_refused_research_changes_nothing()
    {
        // Stage 7 is one too low; the same request is accepted at stage 8 below.
        AtStage(7).AssertRefused(Research(WeaponDrill), ErrCodeTechUpgradeLimit);

        var player = AtStage(8);
        player.AssertRefused(Research(99), ErrCodeTechNotExist);
        player.AssertRefused(Research(WeaponDrill, autoBuy: true), ErrCodeAssetCountGold);
        player.AssertRefused(new ResearchCityTechsReq { techTypeId = Castle, times = 2 }, ErrCodeTechCannotUpgrade);
        // Nothing is being researched yet, so there is nothing to speed up. This line must stay
        // above the first successful Research.
        player.AssertRefused(new ResearchCityTechAccuReq { techTp = Castle, seconds = 5 }, ErrCodeQueueHaveFinished);
        // From here on the order matters, because the two accepted requests fill the queue. With
        // both drills running, Castle finds no free place.
        player.Send(Research(WeaponDrill));
        player.AssertRefused(Research(WeaponDrill), ErrCodeTechIsUpgrading);
        player.AssertRefused(new ResearchCityTechAccuReq { techTp = WeaponDrill, seconds = 5 }, ErrCodeAssetCount);
        player.Send(Research(ShieldDrill));
        player.AssertRefused(Research(Castle), ErrCodeTechResearchNumLimit);

        // Bought with diamonds, research needs no free queue.
        player.AssertRefused(Research(Castle, autoBuy: true), ErrCodeAssetCountGold);
        // Both drills are still running, yet the refusal now names the maximum level, so that
        // check comes before the one for the number of researches.
        player.Player.Techs.Levels[Castle] = 16;
        player.AssertRefused(Research(Castle), ErrCodeResearchReachedMaxLevel);
    }

    [Fact]
    public void Speed_ups_are_charged_per_started_minute_and_never_beyond_the_remaining_time()
    {
        const int before = 5;
        var player = AtStage(23, new Amount("vm", TableSet.SpeedUpId, 12), Amount.Gold(9000));
        player.Player.Progress.Era = 1;
        player.Player.Techs.Levels[WeaponDrill] = before;
        ulong end = player.Ask<ResearchCityTechAck>(Research(WeaponDrill)).endStamp;

        // A single second costs a whole speed-up and takes 60 seconds off the end.
        Assert.Equal(end - 60, player.Ask(new ResearchCityTechAccuReq { techTp = WeaponDrill, seconds = 1 }).endStamp);
        // 9999 seconds would need 167 speed-ups, but 11 are left. Only 9 are taken, as they cover
        // the remaining time, and 2 of the 12 stay with the player.
        player.Send(new ResearchCityTechAccuReq { techTp = WeaponDrill, seconds = 9999 });

        Assert.Equal(["AssetNtf", "ResearchCityTechAccuAck"], player.Names[..2]);
        Assert.Contains("TechLevelUpTimeOverNtf", player.Names);
        Assert.Equal(2, player.Got<AssetNtf>().assets.Single().val);
        // The research is already complete, so further time must not raise the level a second
        // time.
        player.Pass(500);
        Assert.Equal(before + 1, player.Player.Techs.LevelOf(WeaponDrill));
    }

    [Fact]
    public void Setting_the_clock_back_doesnt_delay_research()
    {
        var player = AtStage(8);
        player.Send(Research(ShieldDrill));

        // A negative downtime moves the clock back by a day. If the stored end stamp were simply
        // compared with the new time, the research would take a day longer, but 180 seconds must
        // be enough.
        player.Restart(secondsDown: -86_400);
        Assert.Equal(1, player.Player.Techs.LevelOf(ShieldDrill));
        player.Pass(180);

        Assert.Equal(2, player.Player.Techs.LevelOf(ShieldDrill));
    }

    [Fact]
    public void Diamonds_buy_the_whole_step_or_the_time_that_is_left()
    {
        var player = AtStage(8, Amount.Diamonds(20));

        var bought = player.Ask<ResearchCityTechAck>(Research(WeaponDrill, autoBuy: true));
        // An end stamp of 0 goes with a step that is complete at once, without a timer.
        Assert.Equal((2, 0ul), (bought.tech.level, bought.endStamp));
        Assert.Equal((700, 20 - 2 - 7), (player.Player.Assets.Gold, player.Player.Assets.Diamonds));

        player.Send(Research(ShieldDrill));
        player.Pass(5);
        // Although only 1 second is requested, paying with diamonds finishes the whole research.
        // It costs 2 of the 11 diamonds left from the first purchase.
        player.Send(new ResearchCityTechAccuReq { techTp = ShieldDrill, seconds = 1, useDiamond = true });

        // The second drill completes a task of the era that pays 10 diamonds.
        Assert.Equal((2, 11 - 2 + 10), (player.Player.Techs.LevelOf(ShieldDrill), player.Player.Assets.Diamonds));
    }
}
