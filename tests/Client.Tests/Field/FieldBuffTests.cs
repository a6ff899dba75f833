using Game.Fight.Buff;
using Game.Sprite;
using Game.Sprite.Fight;
using static Game.Sprite.SpriteConfig;

namespace Client.Tests;

public sealed class FieldBuffTests
{
    const int StageNumber = 30, Blow = 100;
    const string Plain = "pace 1, attack 1, speed 1, reach 0, hurt 1";

    /// <summary>Each buff on the kind of actor that gets it in the game; "wounds" for those that cost health.</summary>
    [Theory]
    [InlineData(501, "monster", Plain, "wounds")]
    [InlineData(502, "monster", "pace 0.6, attack 1, speed 1, reach 0, hurt 1")]
    [InlineData(503, "soldier", Plain)]
    [InlineData(504, "monster", Plain, "wounds")]
    [InlineData(505, "monster", "pace 1, attack 1, speed 1, reach 0, hurt 1.4")]
    [InlineData(506, "soldier", "pace 1, attack 1.5, speed 1, reach 0, hurt 1")]
    [InlineData(507, "soldier", "pace 1, attack 1, speed 2, reach 0, hurt 1")]
    [InlineData(508, "soldier", "pace 1, attack 1, speed 1, reach 1, hurt 1")]
    [InlineData(511, "monster", "pace 0, attack 1, speed 1, reach 0, hurt 1, stunned")]
    [InlineData(513, "monster", Plain, "wounds")]
    [InlineData(514, "monster", Plain, "wounds")]
    [InlineData(516, "soldier", "pace 0, attack 1, speed 1, reach 0, hurt 1, stunned")]
    public void A_buff_begins_is_renewed_ends_and_dies_with_its_bearer(int id, string bearer, string during, string wounds = "") =>
        Play(() =>
    {
        var actor = Bearer(bearer);
        var buffs = Bearer(bearer).FightComp.BuffData;
        var row = TableSet.Current.Get<CR8Buff>(id);
        string before = Figures(actor);
        int health = actor.Data.GetAttribute(SPRITE_CURR_HP);

        for (int i = 0; i < 2; i++)
        {
            buffs.AddBuff(id, new(Blow), null);
            Assert.Equal((during, 1), (Describe(buffs), buffs.Count));
            Stage.Pass(row.BuffTime / 2);
        }

        Stage.Pass(row.BuffTime + .1f);
        Assert.Equal(Plain, Describe(buffs));
        Assert.Equal(before, Figures(actor));
        Assert.Equal(0, buffs.Count);
        Assert.Equal(wounds != "", actor.Data.GetAttribute(SPRITE_CURR_HP) < health);

        buffs.AddBuff(id, new(Blow), null);
        actor.StateComp.Die(false);
        Assert.Equal((Plain, 0), (Describe(buffs), buffs.Count));
        Stage.Pass(row.BuffTime);
        Assert.Equal(0, BuffManager.I.Counts.Places);
    });

    [Theory]
    [InlineData(1, "healthy", false)]
    [InlineData(1, "weak", true)]
    [InlineData(2, "weak", false)]
    public void The_finishing_blow_kills_only_weak_monsters_and_no_boss(int type, string state, bool kills) => Play(() =>
    {
        var monster = (TMonster)Bearer("monster");
        if (state == "weak")
            monster.Data.SetAttribute(SPRITE_CURR_HP, monster.Data.GetAttribute(SPRITE_MAX_HP) / 10);

        monster.FightComp.BuffData.AddBuff(510, new(Blow), null);
        Assert.Equal(kills, monster.Data.IsDie);
    }, monster: type == 2 ? 1000004 : 1000001);

    [Theory]
    [InlineData(509)]
    [InlineData(515)]
    [InlineData(517)]
    public void An_area_buff_hits_monsters_at_its_position_and_then_ends(int id) => Play(() =>
    {
        const int Quarryman = 1005003;
        FieldStage.LineUp(Quarryman);
        var hero = FieldStage.HeroOf(Quarryman);
        var monster = Bearer("monster");
        int health = monster.Data.GetAttribute(SPRITE_CURR_HP);
        monster.MoveComp.Warp(hero.WorldPos);

        BuffUtils.AddNoTargetBuffLogic(id, new(Blow, hero.WorldPos), hero);
        Assert.Equal(1, BuffManager.I.Counts.Places);
        Stage.Pass(TableSet.Current.Get<CR8Buff>(id).BuffTime + .1f);
        Assert.True(monster.Data.GetAttribute(SPRITE_CURR_HP) < health);
        Assert.Equal(0, BuffManager.I.Counts.Places);
    });

    [Theory]
    [InlineData(513)]
    [InlineData(514)]
    public void A_weaker_hit_doesnt_weaken_a_running_burn_or_bomb(int id) => Play(() =>
    {
        const int strong = 9000;
        var monster = Bearer("monster");
        int health = monster.Data.GetAttribute(SPRITE_CURR_HP);

        monster.FightComp.BuffData.AddBuff(id, new(strong), null);
        monster.FightComp.BuffData.AddBuff(id, new(Blow), null);
        Stage.Pass(TableSet.Current.Get<CR8Buff>(id).BuffTime + .1f);

        // The hit may be critical.
        float most = strong * MetaConfig.CritDamagePercent / 100;
        Assert.InRange(health - monster.Data.GetAttribute(SPRITE_CURR_HP), .9f * strong, 1.1f * most);
    });

    [Fact]
    public void A_burn_effect_follows_its_target_and_ends_with_it() => Play(() =>
    {
        var monster = Bearer("monster");
        monster.FightComp.BuffData.AddBuff(513, new(Blow), null);
        var start = monster.WorldPos;

        Stage.Pass(.9f);
        var fire = Assert.Single(monster.sceneObject.AllBelow<Game.Effect.TSEffect1>());
        Assert.True(Vector3.Distance(start, monster.WorldPos) > .5f);
        Assert.InRange(Vector3.Distance(fire.Transform.Position, monster.WorldPos), 0, .1f);

        monster.StateComp.Die(false);
        Assert.Empty(monster.sceneObject.AllBelow<Game.Effect.TSEffect1>());
    });

    /// <summary>Soldiers use the effects that their type has learnt in the barracks on the field as well.</summary>
    [Theory]
    [InlineData(1, BuffTypeEnum.Dizzy, BuffTypeEnum.MultipleAttack)]
    [InlineData(2, BuffTypeEnum.Burn, BuffTypeEnum.AddAttackRange)]
    [InlineData(3, BuffTypeEnum.Ice, BuffTypeEnum.AddAttack)]
    [InlineData(4, BuffTypeEnum.Poison, BuffTypeEnum.AddAttackSpeed)]
    public void Evolved_soldiers_weaken_monsters_and_help_each_other(int kind, BuffTypeEnum onMonsters, BuffTypeEnum onSoldiers) =>
        Play(() =>
    {
        LEvolution.I.InitData([new() { soldierType = kind, evoLv = 9 }]);
        foreach (var tower in FieldStage.Towers.Take(4).Where(tower => !tower.IsHaveSoldier()))
            FieldStage.Place(kind, 1, tower);

        HashSet<BuffTypeEnum> seen = [];
        Battlefield.Until(() =>
        {
            foreach (var actor in SpriteManager.I.Active)
            {
                foreach (var buff in new[] { onMonsters, onSoldiers }.Where(actor.FightComp.BuffData.ContainBuffType))
                    seen.Add(buff);
            }

            return seen.Count == 2;
        }, 60);
    });

    static void Play(Action test, int monster = 1000001) => Stage.Run(() =>
    {
        using var field = new FieldStage(StageNumber, rows: new CR8Stage
        {
            Id = 301, Refresh = StageNumber, MonsterID = monster, MonsterNum = 2, MonsterHP = 1_000_000, MonsteAtk = 1,
        });
        FieldStage.Place(1, 1, FieldStage.Towers[1]);
        FightManager.I.StartLevelFight();
        Battlefield.Until(() => SpriteManager.I.FindAllEnemies().Count > 0, 20);
        test();
    });

    static TActor Bearer(string kind) =>
        kind == "monster" ? SpriteManager.I.Active.OfType<TMonster>().First() : FieldStage.Soldiers.All.First();

    static string Describe(BuffData buffs) => FormattableString.Invariant(
        $"pace {buffs.MoveFactor}, attack {1 + buffs.AttackBuffVal}, speed {1 + buffs.AttackSpeedBuffVal}, ")
        + FormattableString.Invariant($"reach {buffs.AttackRangeBuffVal}, ")
        + FormattableString.Invariant($"hurt {buffs.CheckHurtMultipleBuff(10) / 10f}{(buffs.IsStunned ? ", stunned" : "")}");

    /// <summary>Attributes and looks of the actor itself, which a buff must restore.</summary>
    static string Figures(TActor actor) =>
        $"{actor.Data.GetAttribute(SPRITE_ATK)} {actor.Data.GetAttribute(SPRITE_SHOOT_SPEED)} {actor.MoveComp.Speed} "
        + $"{actor.VisibleColor} {actor.AnimComp.FreezeFrame}";
}
