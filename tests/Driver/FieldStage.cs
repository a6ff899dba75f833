using Cfg.G;
using Cfg.H;
using Common;
using cspb;
using Game.Data;
using Game.Level;
using Game.Map.MapLand;
using Game.Sprite;
using Game.Sprite.Fight;
using BuildingTechData = Dizi.Game.Data.BuildingTechData;

namespace Testing;

/// <summary>
/// A visit to the merge field without login, server or main screen, with the shipped rows. The same seed gives the same fight.
/// </summary>
public sealed class FieldStage : IDisposable
{
    static readonly GameDriver finger = new();

    readonly long initialGold;

    /// <summary>Needs a host that is already open.</summary>
    public FieldStage(int stage = 19, long gold = 1_000_000, params TBaseConfigEx[] rows)
    {
        TableSet.Current = TestTables.Shipped(rows);
        WindowStage.Start();
        new SceneObject("Camera") { Tag = "DiziCamera" }.Add<Camera>().FieldOfView = 34;
        LevelGameData.I.CurrGameLevel = stage;
        CurrencyGameData.I.TotalGold = initialGold = gold;
        var castle = SkillGameData.I.MTechs[1];
        castle.Take(new() { type = 1, level = CastleLevelAt(stage) });
        var techs = BuildingTechData.I;
        techs.InitData();
        techs.Find(1)!.CurLevel = CastleLevelAt(stage);
        FieldVisit.I.Begin();
    }

    public static PlayerSoldier Soldiers => GameLevelManager.I.Soldier!;

    public static IEnumerable<MapLandInfo> Waiting => MapGameData.I.MapComposeInfo.ComposeSoldierArr;

    public static List<MapLandInfo> Towers => MapGameData.I.MapTowerInfo.TowerList;

    public static LevelGameData Levels => LevelGameData.I;

    public long Spent => initialGold - CurrencyGameData.I.TotalGold;

    /// <param name="window">Only needed for pictures.</param>
    public static void Run(Action<FieldStage> test, int stage = 19, bool window = false) => Stage.Run(() =>
    {
        using var field = new FieldStage(stage);
        test(field);
    }, window);

    /// <summary>Puts a soldier of the given type and level on a land.</summary>
    public static TSoldier Place(int kind, int level, MapLandInfo land) =>
        Soldiers.PlaceSoldier(TableSet.Current.Get<CR8Soldier>(kind * 10000 + level), land)!;

    /// <summary>Puts these heroes into the first line-up, with the level that heroes usually have at the stage.</summary>
    /// <param name="rows">The heroes' rows when they join.</param>
    public static void LineUp(params int[] rows)
    {
        var heroes = HeroGameData.I;
        int level = (int)(Levels.CurrGameLevel * .8f);
        heroes.UpdateHeroGameData(rows.Select(row => new cspb.HeroData { heroId = row, cfgId = row, level = level }));

        var lineups = LineUpGameData.I.LineUpDataList;
        lineups.Clear();
        lineups.Add(new() { heroes = [.. rows.Select(row => new LineupHero { heroID = row })] });
        EventMgr.FireEvent(TEventType.RefreshLineData, true, -1);
    }

    public static THero HeroOf(int row) => GameLevelManager.I.Hero!.GetHeroById(row)!;

    /// <summary>Drags the soldier from one land to the other, with a finger on the screen.</summary>
    public static void Drag(MapLandInfo from, MapLandInfo to) => Drag(from, PositionOf(to));

    /// <inheritdoc cref="Drag(MapLandInfo, MapLandInfo)"/>
    public static void Drag(MapLandInfo from, Vector2 to) => finger.Drag(PositionOf(from), to);

    public static void Tap(MapLandInfo land) => finger.Tap(PositionOf(land));

    /// <summary>Picks up the soldier on the land and holds them until <see cref="LetGo"/>.</summary>
    public static void Hold(MapLandInfo land) => finger.Press(PositionOf(land));

    public static void LetGo() => finger.Release();

    /// <summary>Returns the position of a land on the screen.</summary>
    public static Vector2 PositionOf(MapLandInfo land) => PositionOf(land.GetLandPos());

    public static Vector2 PositionOf(Vector3 place) => Game.Config.GameInstance.MainCamera!.WorldToScreen(place).XY;

    public void Dispose()
    {
        FieldVisit.I.End();
        SpriteManager.I.Dispose();
        WindowStage.Stop();
    }

    static int CastleLevelAt(int stage) => Math.Max(1, TableSet.Current.Stage(stage).MainCityLevel);
}
