namespace Cfg.G;

/// <summary>Soldiers by type and level. Levels beyond the file attack and look like level 1 of their type, and have no power.</summary>
public partial class CR8Soldier
{
    /// <summary>Difference between the ids of two soldier types.</summary>
    public const int IdsPerKind = 10000;

    /// <summary>The last level with a row, both here and in <see cref="CSoldier"/>.</summary>
    public const int MaxLevel = 50;

    const int LevelsPerKind = 1000;

    public override bool IsGenerateConfig => true;

    public static int IdOf(int kind, int level) => kind * IdsPerKind + level;

    public override void GenerateConfig(int id)
    {
        // For a negative id, the first level would be missing too, and so on up to 0. Such deep recursion could overflow the stack.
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
