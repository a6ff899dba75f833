using Game.Fight.Skill;
using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;

namespace Testing;

public sealed class FieldHeroTests
{
    const int Stage = 30;
    const string SkillButton = "HeroSkillBtn", SkillTime = "Skill(Clone)/Slider";

    [Fact]
    public void A_skill_is_used_and_its_cooldown_continues_after_a_restart() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        Assert.NotEmpty(GameLevelManager.I.Hero!.GetHeroList());
        Testing.Tour.Add("field-hud-heroes");
        foreach (var tower in FieldStage.Towers.Take(2)) FieldStage.Place(1, 3, tower);
        FightManager.I.StartLevelFight();
        game.Within(30, () => SpriteManager.I.FindAllEnemies().Count > 0);

        // The ferrywoman's pole is short, so she can't reach the monsters from her position.
        var hero = LineUpGameData.I.HeroesInField().First();
        game.Click(SkillButton);
        Assert.Equal(LocalizationMgr.Get("Field_skill_far"), game.Toast);
        game.Within(5, () => hero.InSkillCD);
        game.Seconds(1);
        Testing.Tour.Add("field-hud-skill");

        game.Restart();
        game.UntilHud();
        Assert.True(HeroGameData.I.GetHeroById(hero.HeroId)!.InSkillCD);
        game.EnterField();
        game.Seconds(1);
        Assert.True(game.IsShown(SkillTime));
    }, window: true);

    [Fact]
    public void A_skill_can_be_used_before_the_monsters_arrive() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        var hero = LineUpGameData.I.HeroesInField().First();
        game.Recorder.Clear();
        game.Script.Delay<ReleaseHeroSkillAck>(1.5f);
        game.Click(SkillButton);
        Assert.Equal(LocalizationMgr.Get("Field_skill_nobody"), game.Toast);

        // A second click before the answer isn't refused.
        game.Seconds(.7f);
        game.Click(SkillButton);
        game.Within(5, () => hero.InSkillCD);
        Assert.Single(game.Recorder.All<ReleaseHeroSkillReq>());
    });

    /// <summary>After a reconnect, the server sends the remaining cooldowns again.</summary>
    [Fact]
    public void After_a_reconnect_no_skill_is_used_again() => Play.AtStage(Stage, game =>
    {
        game.EnterField();
        FightManager.I.StartLevelFight();
        var hero = LineUpGameData.I.HeroesInField().First();
        var fighter = GameLevelManager.I.Hero!.GetHeroById(hero.ModelId)!;
        game.Within(60, () => SkillUtils.CanStrike(fighter));
        game.Click(SkillButton);
        game.Within(5, () => fighter.IsActiveSkill);
        game.Within(10, () => !fighter.IsActiveSkill);

        int uses = 0;
        game.ResumeWithoutConnection();
        for (int i = 0; i < 50; i++)
        {
            game.Seconds(.1f);
            if (fighter.IsActiveSkill) uses++;
        }

        Assert.True(FieldVisit.I.IsOn);
        Assert.Equal(0, uses);
    });
}
