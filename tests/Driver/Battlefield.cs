using Cfg.G;
using Cfg.H;
using Dizi;
using Dizi.Game.Comp;
using Dizi.Game.Sprite;
using Dizi.Game.Sprite.Fight;
using static Dizi.Game.Sprite.SpriteCampEnum;

namespace Testing;

/// <summary>
/// An empty field with the shipped rows, to test the rules of a fight. Its units belong to no army, so the end isn't reported: a fight is
/// over when a camp has no unit left standing. Positions are relative to the middle of the field, with the enemy towards +x.
/// </summary>
public sealed class Battlefield : IDisposable
{
    static readonly Vector3 middle = new(-4994.5f, 0, -1399);

    readonly List<TActor> units = [];

    /// <summary>Needs a host that is already open. The given rows are added to the shipped tables.</summary>
    public Battlefield(params TBaseConfigEx[] rows)
    {
        TableSet.Current = TestTables.Shipped(rows);
        WindowStage.Start();
        var ground = new SceneObject("Ground");
        ground.Transform.Position = middle;
        ground.Add<NavSurface>().Areas.Add([new(-15, -12), new(15, -12), new(15, 12), new(-15, 12)]);
        var camera = new SceneObject("Camera") { Tag = "DiziCamera" }.Add<Camera>();
        (camera.Transform.Position, camera.Transform.Euler) = (middle + new Vector3(-12, 12, 0), new(45, 90, 0));
        Clear();
    }

    public bool IsOver => Standing(CAMP_SELF) == 0 || Standing(CAMP_ENEMY) == 0;

    public static void Run(Action<Battlefield> test, params TBaseConfigEx[] rows) => Stage.Run(() =>
    {
        using var field = new Battlefield(rows);
        test(field);
    });

    public static int Standing(SpriteCampEnum camp) => SpriteManager.I[camp].Active.Count(unit => unit.IsStanding);

    public TActor Own(int armyId, float x, float z = 0) => Place<TActor>(CAMP_SELF, armyId, x, z);
    public TActor Foe(int armyId, float x, float z = 0) => Place<TActor>(CAMP_ENEMY, armyId, x, z);

    /// <summary>Adds a unit with exactly the values of its row.</summary>
    public T Place<T>(SpriteCampEnum camp, int armyId, float x, float z = 0, SoliderAreaEnum area = SoliderAreaEnum.SOLIDER_AREA_1)
        where T : TActor, new()
    {
        var row = TableSet.Current.Get<CArmy>(armyId);
        var data = UnitBuilder.Soldier(armyId, row, new Owner(camp == CAMP_SELF));
        data.SetAttribute(SpriteConfig.SPRITE_MAX_HP, row.MaxHp);
        data.SetAttribute(SpriteConfig.SPRITE_ATK, row.Atk);
        data.heroSkill = SpriteHeroSkillData.CreateSpriteHeroSkillData(0, row, skillLevel: 1);

        var unit = SpriteFactory.CreateSprite<T>(data)!;
        UnitBuilder.Place(unit, middle + new Vector3(x, 0, z), area, rotation: default);
        units.Add(unit);
        return unit;
    }

    /// <summary>Adds a hero of the player, with the values from the server's record.</summary>
    public THero Hero(cspb.HeroData record, float x, float z = 0)
    {
        var hero = new Game.Data.HeroData(record);
        var data = UnitBuilder.Soldier(hero.HeroId, TableSet.Current.Get<CArmy>(hero.ArmyId), new Owner(isSelf: true, hero));
        var unit = SpriteFactory.CreateSprite<THero>(data)!;
        UnitBuilder.Place(unit, middle + new Vector3(x, 0, z), SoliderAreaEnum.SOLIDER_AREA_1, rotation: default);
        units.Add(unit);
        return unit;
    }

    /// <summary>Adds soldiers of the given types, in ranks of 21 with the first type in front.</summary>
    public void Army(SpriteCampEnum camp, int count, params int[] kinds)
    {
        for (int i = 0; i < count; i++)
            Place<TActor>(camp, kinds[i * kinds.Length / count], (camp == CAMP_SELF ? -1 : 1) * (1.5f + i / 21 * .4f), (i % 21 - 10) * .4f);
    }

    /// <summary>Lets the given units fight, or all if none are given. The others stay idle.</summary>
    public void Start(params TActor[] fighters)
    {
        SceneBattleManager.I.Begin(BattleType.ARENA);
        SceneBattleManager.StartFighting(fighters.Length > 0 ? [.. fighters] : units, autoFight: true);
    }

    /// <summary>Steps until the condition holds, and returns how many seconds it took. Fails after the given time.</summary>
    public static float Until(Func<bool> condition, float seconds = 120)
    {
        int frames = 0;
        for (; !condition(); frames++)
        {
            Xunit.Assert.True(frames * Stage.FrameTime < seconds, "It didn't happen in time.");
            Stage.Step();
        }

        return frames * Stage.FrameTime;
    }

    /// <summary>Leaves the fight and returns all units to the pool for the next one.</summary>
    public void EndFight()
    {
        SceneBattleManager.I.OnQuitSceneBattle();
        BuffManager.I.Reset();
        SpriteManager.I.RecoveryActiveSprite(CAMP_SELF);
        SpriteManager.I.RecoveryActiveSprite(CAMP_ENEMY);
        units.Clear();
    }

    public void Dispose()
    {
        Clear();
        WindowStage.Stop();
    }

    void Clear()
    {
        SpriteManager.I.ReleaseImageSprite();
        SpriteManager.I.ReleaseAllSprite(CAMP_SELF);
        SpriteManager.I.ReleaseAllSprite(CAMP_ENEMY);
        SpriteEffectMgr.I.Dispose();
        EndFight();
    }

    sealed class Owner(bool isSelf, Game.Data.HeroData? hero = null) : IPlayerArmyData
    {
        public Game.Data.HeroData? GetHeroById(long heroId) => hero?.HeroId == heroId ? hero : null;
        public int GetPlayerCityLevel() => 1;
        public bool IsFromSelf() => isSelf;
        public bool IsFromLevel() => false;
    }
}
