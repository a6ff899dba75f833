namespace Cfg.G;

/// <summary>Merging has no end on the board: a level beyond the file fights like level 1 of its kind.</summary>
public partial class CR8Soldier
{
    /// <summary>How far the ids of two kinds lie apart.</summary>
    public const int IdsPerKind = 10000;

    /// <summary>The last one with a row, here and in <see cref="CSoldier"/>.</summary>
    public const int HighestLevel = 50;

    const int LevelsPerKind = 1000;

    public override bool IsGenerateConfig => true;

    public static int IdOf(int kind, int level) => kind * IdsPerKind + level;

    public override void GenerateConfig(int id)
    {
        // A negative id would have a missing first level, which would be made from a missing one again, without end.
        int kindStart = Math.Max(0, id) / LevelsPerKind * LevelsPerKind;
        var first = Tables.Get<CR8Soldier>(kindStart + 1);
        InitSoldierInfo(id, id + 1, first.Type, id % LevelsPerKind, first.SoldierType, first.SoldierAtk, first.SoldierSpe,
            first.SoldierRange, first.SoldierKey, first.DefXYZ, first.HcXYZ, first.SoldierSkill, first.TroopKey,
            first.InnerScale, first.TroopScale);
    }

    public void InitSoldierInfo(int id, int nextId, int type, int level, int soldierType, int attack, float interval, float range,
        int key, List<float> defXyz, List<float> hcXyz, int skill, int troopKey, float innerScale, float troopScale)
    {
        Id = id;
        SoldierNextID = nextId;
        Type = type;
        SoldierLevel = level;
        SoldierType = soldierType;
        SoldierAtk = attack;
        SoldierSpe = interval;
        SoldierRange = range;
        SoldierSkill = skill;
        SoldierKey = key;
        DefXYZ = defXyz;
        HcXYZ = hcXyz;
        TroopKey = troopKey;
        InnerScale = innerScale;
        TroopScale = troopScale;
    }
}
