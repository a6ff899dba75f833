using BenchmarkDotNet.Attributes;
using Cfg.G;
using Game.Sprite;
using Game.Sprite.Fight;
using Testing;

namespace Benchmarks;

/// <summary>A whole frame of the merge field without drawing: sixty monsters under fire from six towers. Nobody falls or arrives.</summary>
public class FieldBenchmarks
{
    const int Stage30 = 30, Monsters = 60, Slow = 1000004;

    TempFolder data = null!;
    FieldStage field = null!;

    [GlobalSetup]
    public void Open() => Stage.OnEngineThread(() =>
    {
        data = new();
        Host.Open(new(Repo.Content, data.Path, "", [typeof(TActor).Assembly], Window: false) { Stepped = true });
        field = new(Stage30, rows: new CR8Stage { Id = 301, Refresh = Stage30, MonsterID = Slow, MonsterNum = Monsters, MonsterHP = int.MaxValue });
        foreach (var tower in FieldStage.Towers) FieldStage.Place(1 + tower.landId % 2, 1, tower);
        FightManager.I.StartLevelFight();
        Stage.Pass(45);
        foreach (var monster in SpriteManager.I.Active.OfType<TMonster>()) monster.MoveComp.Speed = .001f;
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

    [Benchmark(OperationsPerInvoke = 30)]
    public void Frame() => Stage.OnEngineThread(() => Stage.Step(30));

    static void Check()
    {
        var monsters = SpriteManager.I.Active.OfType<TMonster>().ToList();
        int hurt = monsters.Count(monster => monster.Data.GetAttribute(SpriteConfig.SPRITE_CURR_HP) < monster.Data.GetAttribute(SpriteConfig.SPRITE_MAX_HP));
        if (FightManager.I.IsFightEnd || monsters.Count < Monsters || hurt == 0)
            throw new InvalidOperationException($"{monsters.Count} monsters, {hurt} of them hurt: there is nothing to measure.");
    }
}
