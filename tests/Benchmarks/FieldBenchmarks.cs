/*
 * Measures frames of a merge field kept in a steady state. Open starts the host, builds a field
 * with its own wave and buff rows, places the towers, starts the fight and slows the monsters once
 * they are on the field. Frame then steps the same fight on and on, without a reset between
 * measurements. Check runs at the end of Open and at the start of Close, so a fight that ended or
 * lost monsters during the measurement raises an exception.
 */
using BenchmarkDotNet.Attributes;
using Cfg.G;
using Game.Fight.Buff;
using Game.Level;
using Game.Sprite;
using Game.Sprite.Fight;
using Testing;

namespace Benchmarks;

/// <summary>
/// A whole frame of the merge field without drawing: sixty monsters under fire from six towers. None dies or arrives. The run with heroes
/// adds four who block monsters and hit everything around them, and each monster is poisoned and slowed.
/// </summary>
public class FieldBenchmarks
{
    const int StageNumber = 30, Monsters = 60, Slow = 1000004;

    /// <summary>Buffs that outlast the measurement.</summary>
    const int Poison = 9001, Chill = 9002, Light = 9003;

    /// <summary>
    /// Used both as duration and as a parameter of the poison, so that these buffs don't run out
    /// while frames are measured.
    /// </summary>
    const float Long = 1_000_000;

    [Params(false, true)] public bool Heroes;

    TempFolder data = null!;
    FieldStage field = null!;

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        data = new();
        Host.Open(new(Repo.Content, data.Path, "", [typeof(TActor).Assembly], HasWindow: false) { IsStepped = true });
        field = new(StageNumber, rows:
        [
            new CR8Stage { Id = 301, Refresh = StageNumber, MonsterID = Slow, MonsterNum = Monsters, MonsterHP = int.MaxValue },
            new CR8Buff { Id = Poison, BuffState = (int)BuffTypeEnum.Poison, BuffTime = Long, BuffParam1 = 1, BuffParam2 = Long },
            new CR8Buff { Id = Chill, BuffState = (int)BuffTypeEnum.Ice, BuffTime = Long, BuffParam1 = .5f },
            new CR8Buff
            {
                Id = Light,
                BuffState = (int)BuffTypeEnum.Swamp,
                BuffTime = Long,
                BuffParam1 = .001f,
                BuffParam2 = 3,
                BuffParam3 = .7f,
            },
        ]);
        // The first argument alternates with the land: 1 for an even landId, 2 for an odd one.
        foreach (var tower in FieldStage.Towers) FieldStage.Place(1 + tower.landId % 2, 1, tower);
        FightManager.I.StartLevelFight();
        Stage.Pass(45);
        // The monsters walk at their normal speed until here and are then slowed to 1, so that
        // they stay under fire instead of arriving. UpdateSpeed follows the change of the
        // attribute.
        foreach (var monster in SpriteManager.I.Active.OfType<TMonster>())
        {
            monster.Data.SetAttribute(SpriteConfig.SPRITE_MOVE_SPEED, 1);
            monster.UpdateSpeed();
        }

        if (Heroes) AddHeroes();
        Stage.Pass(10);
        Check();
    });

    [GlobalCleanup]
    public void Close() => Stage.OnEngineThread(() =>
    {
        Check();
        field.Dispose();
        Host.Close();
        data.Dispose();
    });

    /// <summary>
    /// One call steps thirty frames, and BenchmarkDotNet divides by the same number to report a
    /// single frame. Both numbers must change together.
    /// </summary>
    [Benchmark(OperationsPerInvoke = 30)]
    public void Frame() => Stage.OnEngineThread(() => Stage.Step(30));

    static void AddHeroes()
    {
        FieldStage.LineUp(1005001, 1005003, 1005004, 1005007);
        // Applies the Light buff at the position of each hero, so LineUp has to come first.
        foreach (var hero in GameLevelManager.I.Hero!.GetHeroList())
            BuffUtils.AddNoTargetBuffLogic(Light, new(1, hero.WorldPos), hero);
        foreach (var monster in SpriteManager.I.FindAllEnemies())
        {
            foreach (int buff in new[] { Poison, Chill })
                monster.FightComp.BuffData.AddBuff(buff, new(1), null);
        }
    }

    static void Check()
    {
        var monsters = SpriteManager.I.Active.OfType<TMonster>().ToList();
        // Counts monsters below their full health, which proves that the towers really hit
        // something.
        int hurt = monsters.Count(monster =>
            monster.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP) < monster.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        if (FightManager.I.IsFightEnd || monsters.Count < Monsters || hurt == 0)
            throw new InvalidOperationException($"{monsters.Count} monsters, {hurt} of them hurt: there is nothing to measure.");
    }
}
