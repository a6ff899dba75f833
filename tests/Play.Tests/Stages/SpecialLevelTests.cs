using Dizi.Game.Sprite;
using Dizi.UI;
using static Testing.LevelScreen;

namespace Testing;

public sealed class SpecialLevelTests
{
    const string Gate = "Chatpers/Button_special", Battle = "button_battle", Claim = "button_receive", Ok = "Root/Button_ok",
        Next = "Root/Button_way";

    [Fact, Trait("Long", "yes")]
    public void Both_chapters_are_played_from_the_unlock_to_their_rewards() => Run(10, (level, game) =>
    {
        Assert.False(game.IsShown(Gate));
        game.Player.Progress.Stage++;
        game.Restart();
        game.UntilHud();
        level.With(Unbeatable);
        Tour.Add("special-gate");

        WinChapter(level, game);
        WinChapter(level, game);

        Assert.False(game.IsShown(Gate));
        Assert.Equal(11, game.Player.Progress.Stage);
    }, window: true);

    [Fact]
    public void Continuing_before_the_server_has_confirmed_the_win_starts_the_next_level() => Run(11, (level, game) =>
    {
        level.With(Unbeatable);
        game.Click(Gate);
        game.Click(Battle);
        game.Script.Delay<AdventureSpecialNtf>(10);
        level.Fight();
        game.Within(120, () => game.IsShown(Next));
        game.Click(Next);
        game.Within(5, () => game.IsShown(Start));

        Assert.Equal("LEVEL 2/5", game.Text("Battle/GateLevel"));
        Assert.Equal(1002, Dizi.GameLevelMgr.I.gameLevel.GetSpecialLevelCfg()?.Id);
    });

    [Fact]
    public void After_a_loss_the_advice_to_draw_leads_back_to_the_same_level() => Run(11, (level, game) =>
    {
        level.With([Archer]);
        game.Click(Gate);
        game.Click(Battle);
        level.Fight();
        level.WaitForLoss();

        game.Click("Content_way/Card");
        level.FollowGuide("DrawCard");

        Assert.Equal("LEVEL 1/5", game.Text("Battle/GateLevel"));
    });

    [Fact]
    public void A_special_win_keeps_the_advice_for_a_stage_lost_before() => Run(11, (level, game) =>
    {
        level.With([Archer]).Open().Lose();
        level.With([.. Unbeatable, .. game.Player.Heroes.All.Select(hero => hero.heroId)]);
        game.Click(Gate);
        game.Click(Battle);
        level.Fight();
        game.Within(120, () => game.IsShown(Ok));
        game.Click(Ok);
        game.Click("BG/CloseBtn");
        game.Seconds(1);

        level.WithGold(0).Open();

        game.Within(3, () => GuideTarget.Alive?.Name == "Sturdiest");
    });

    /// <summary>
    /// The army of the stage was on the field before. Catapults and riders choose their targets from the units listed for an area.
    /// </summary>
    [Fact]
    public void Units_of_the_army_that_has_left_the_field_cannot_be_targeted() => Run(11, (level, game) =>
    {
        game.Click(Gate);
        game.Click(Battle);
        game.Within(5, () => game.IsShown(Start));

        var enemies = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY];
        Assert.Equal(Dizi.GameLevelMgr.I.gameLevel.LevelSoliderCount, Enum.GetValues<SoliderAreaEnum>().Sum(enemies.FindAreaSpriteCount));
    });

    [Fact]
    public void A_special_level_has_no_automatic_fights_and_returns_to_its_chapters() => Run(11, (level, game) =>
    {
        level.With(Strong);
        game.Click(Gate);
        game.Click(Battle);
        game.Within(3, () => game.IsShown(Start));
        Assert.Equal("LEVEL 1/5", game.Text("Battle/GateLevel"));

        level.Fight();
        Assert.False(game.IsShown("BattleIn/HangUp"));
        game.Back();
        game.Click("Pause/Quit");
        game.Within(2, () => WndMgr.IsUIShow<UISpecialLevelChapter>());

        game.Click("BG/CloseBtn");
        level.Open();
        Assert.Equal("Stage 11", game.Text("Confirm/Level"));
    });

    [Fact]
    public void Leaving_the_preparation_restores_the_ordinary_stage() => Run(11, (level, game) =>
    {
        game.Click(Gate);
        game.Click(Battle);
        game.Within(3, () => game.IsShown(Start));

        // A link to a way to get diamonds can do this, for example.
        MainTabs.Switch(MainMenuConst.HERO);
        game.Seconds(1);
        game.Back();
        game.Click("MenuRoot/Menu/Train");
        game.Seconds(1);
        level.Open();

        Assert.Equal("Stage 11", game.Text("Confirm/Level"));
    });

    /// <summary>Three of the player's soldiers are weaker than one of the five enemies in the first trial.</summary>
    [Fact]
    public void In_special_levels_stronger_soldiers_are_drawn_larger() => Run(11, (level, game) =>
    {
        level.With([Shield, Shield + 3, Shield + 6]);
        game.Click(Gate);
        game.Click(Battle);
        game.Within(3, () => game.IsShown(Start));

        var enemy = SpriteManager.I[SpriteCampEnum.CAMP_ENEMY].Active.First();
        float[] sizes = [SizeOf(FigureOf(Shield)), SizeOf(FigureOf(Shield + 3)), SizeOf(FigureOf(Shield + 6)), SizeOf(enemy)];

        Assert.Equal(sizes.Order().Distinct(), sizes);

        static TActor FigureOf(long card) => Dizi.Game.Data.FormationGameData.I.GetFormation()[CellOf(card)].GetMatrixActors()[0];
        static float SizeOf(TActor unit) => unit.LoadComp.GoChar.Get<SpriteRenderer>("Anim").Zoom;
    });

    static void WinChapter(LevelScreen level, PlayDriver game)
    {
        game.Click(Gate);
        game.Within(2, () => game.IsShown(Battle));
        Assert.Equal("0/5", game.Text("slider/Text"));
        game.Click(Battle);
        for (int stage = 1; stage <= 5; stage++)
        {
            game.Within(5, () => game.IsShown(Start));
            Assert.Equal($"LEVEL {stage}/5", game.Text("Battle/GateLevel"));
            game.Seconds(.5f);
            if (stage == 2) Tour.Add("special-level");
            level.Fight();
            string next = stage < 5 ? Next : Ok;
            game.Within(120, () => game.IsShown(next));
            game.Click(next);
        }

        game.Seconds(1);
        Tour.Add("special-claim");

        // The claimed reward must appear even if the player has returned to the road.
        game.Script.Delay<AdventureSpecialGetRewardAck>(1);
        game.Click(Claim);
        game.Back();
        game.WaitFor<UIGetRewardList>();
        game.Seconds(1.5f);
        Tour.Add("special-reward");
        game.Back();
        game.Seconds(1);
    }
}
