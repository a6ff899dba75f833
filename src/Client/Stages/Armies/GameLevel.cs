using Dizi.Game.Sprite;
using Dizi.Game.Utils;
using LevelGameData = Dizi.Game.Data.LevelGameData;

namespace Dizi;

/// <summary>The enemy army of a stage or special level. It has lost once all its units have fallen, even if summons are left.</summary>
public sealed partial class GameLevel() : FieldArmy(SpriteCampEnum.CAMP_ENEMY)
{
    /// <summary>Row id of the stage or the special level.</summary>
    int rowId;

    PlayerLevelArmyData? owner;

    public List<TActor> actorList { get; } = [];
    public int LevelSoliderCount => actorList.Count;

    /// <summary>False if there are no enemies, since the fight would never end.</summary>
    public bool CanStart => LevelSoliderCount > 0;

    /// <summary>Whether the next army is that of the special level.</summary>
    public bool IsLevelSpecialReady { get; set; }

    public int Level => IsLevelSpecialReady ? rowId % SpecialLevelGameData.ChapterFactor : rowId;

    /// <summary>Returns the army row for an id in a stage's formation.</summary>
    public static CArmy? GetArmyCfgFromId(int cfgId)
    {
        if (cfgId <= ArmyConfig.MaxArmyId) return CH<CArmy>.I(cfgId);

        var hero = CH<CR8Hero>.I(cfgId / PlayerLevelArmyData.HeroIdFactor);
        return CH<CArmy>.I(hero?.ArmyId ?? 0);
    }

    public CLevel? GetLevelCfg() => CH<CLevel>.I(rowId);
    public CLevelSpecialCustom? GetSpecialLevelCfg() => CH<CLevelSpecialCustom>.I(rowId);

    /// <summary>The row id of the army's first hero; 0 without one.</summary>
    public int GetLevelHeroCfgId() => owner?.GetFirstHeroCfgId() ?? 0;

    public override void GetArmyActors(List<TActor> actors) => actors.AddRange(actorList);

    /// <summary>Sets up the army for the next fight.</summary>
    public void ArmyRecovery()
    {
        if (IsLevelSpecialReady)
            LoadGameLevelSpecial();
        else
            LoadGameLevel(LevelGameData.I.GameLevel);
        NotifyCountChanged();
    }

    public void LoadGameLevel(int level)
    {
        rowId = level;
        Load(GetLevelCfg() is { } row ? new PlayerLevelArmyData(row) : null);
    }

    public void LoadGameLevelSpecial()
    {
        rowId = SpecialLevelGameData.I.CurrLevelID;
        Load(GetSpecialLevelCfg() is { } row ? new PlayerLevelSpecialArmyData(row) : null);
    }

    /// <param name="isEventNumberRow">Whether the line has an even length. It is then half a unit closer to the player's army.</param>
    public Vector3 GetSoldierPos(int i, int j, bool isEventNumberRow = false)
    {
        float shift = isEventNumberRow ? .5f : 0;
        var place = ArmyConfig.Geometry.LevelArmyPosition(i, j) - new Vector3(shift, 0, 0);
        return ArmyFormationUtils.GetLevelArmyWorldPos(place);
    }

    /// <summary>Returns the position of an entry in a line of a formation. Lines of odd length are centred on the grid.</summary>
    public Vector3 GetFormationPos(int row, int i, int width) => GetSoldierPos(row, MarginOf(width) + i, int.IsEvenInteger(width));

    public void DisposeArmy()
    {
        ClearRuntimeSolider();
        SpriteManager.I.ReleaseAllSprite(SpriteCampEnum.CAMP_ENEMY);
        actorList.Clear();
        AliveSpriteCount = 0;
    }

    static int MarginOf(int width) => (ArmyConfig.LevelArmyColCellNum - width) / 2;

    /// <summary>Sets up a stage's army. The units of the previous one become idle, and are reused where possible.</summary>
    void Load(PlayerLevelArmyData? level)
    {
        ClearRuntimeSolider();
        foreach (var unit in actorList) SpriteManager.I.SetIdleSprite(unit);
        actorList.Clear();

        owner = level;
        if (level?.Formation is [_, ..])
            CreateGameLevelArmy(level);
        else
            D.Error("关卡数据错误!!!");
        UnitScaling.ResizeForEnemies();
        AliveSpriteCount = LevelSoliderCount;
    }

    void CreateGameLevelArmy(PlayerLevelArmyData level)
    {
        foreach (var (row, ids) in level.Formation.Index())
        {
            foreach (var (i, id) in ids.Index())
                if (id > 0) AddUnit(level, id, row, i);
        }
    }

    void AddUnit(PlayerLevelArmyData level, int id, int row, int i)
    {
        bool isHeroMissing = id > ArmyConfig.MaxArmyId && level.GetHeroById(id) is null;
        if (GetArmyCfgFromId(id) is not { } cfg || isHeroMissing)
        {
            BattleAssets.Report($"关卡{rowId}阵型配置错误，{row}行{i}列无效ArmyId:{id}");
            return;
        }

        int width = level.Formation[0].Length;
        var unit = UnitBuilder.Create(UnitBuilder.Soldier(id, cfg, level));
        var area = ArmyFormationUtils.GetLevelSoliderAreaInfo(row, MarginOf(width) + i);
        UnitBuilder.Place(unit, GetFormationPos(row, i, width), area, FightingCamController.I.FigureRotation);
        LayerUtils.SetSceneObjectLayer(LayerUtils.LAYER_SPRITE, unit.sceneObject, includeChildren: true);
        actorList.Add(unit);
    }
}
