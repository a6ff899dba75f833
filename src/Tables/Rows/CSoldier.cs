namespace Cfg.G;

/// <summary>For levels beyond the file, a copy of the type's highest level is generated.</summary>
public partial class CSoldier
{
    public override bool IsGenerateConfig => true;

    /// <summary>The text key of the name.</summary>
    public string Name => LcName.Txt;
    public int Hp => Stat("hp");
    public int Speed => Stat("speed");
    public int Load => Stat("load");
    public int Power => Status.Find(status => status.Typ == StatusType.Power)?.Val ?? 1;

    public int MaxAtkCount => Rhythm.MaxAtkCount;

    /// <inheritdoc cref="CMaxAtkCountDelayCd_iii.RandomDelay"/>
    public float AtkDelay => Rhythm.RandomDelay();

    /// <summary>In seconds.</summary>
    public float AtkCd => Rhythm.Cd / 1000f;

    CMaxAtkCountDelayCd_iii Rhythm => Tables.Find<CSoldierCategory>(Category)?.AtkInfo ?? new();

    public string LCDescTxt() => LcDesc.Txt;

    /// <summary>Converts hit points to a number of soldiers. An injured soldier only counts if they are the last one.</summary>
    public int GetCountByHp(int hp) => (int)GetCountByHp((long)hp);

    /// <inheritdoc cref="GetCountByHp(int)"/>
    public long GetCountByHp(long hp)
    {
        if (Hp == 0) return 0;

        bool isLastOneHurt = hp > 0 && hp < Hp;
        return isLastOneHurt ? 1 : hp / Hp;
    }

    public List<string> GetAttackActNames() => Tables.ActNames(SkillAct.Atk);
    public List<string> GetDeadActNames() => Tables.ActNames(SkillAct.Dead);
    public List<string> GetTroopAttackActNames() => Tables.ActNames(SkillAct.Troop);
    public List<string> GetTroopUnderAttackActNames() => Tables.ActNames(SkillAct.Beatk);

    public override void GenerateConfig(int id)
    {
        var (kind, level) = Math.DivRem(id, CR8Soldier.IdsPerKind);
        InitSoldierInfo(id, Tables.Get<CSoldier>(CR8Soldier.IdOf(kind, Math.Min(CR8Soldier.MaxLevel, level))));
    }

    /// <summary>Copies all columns of <paramref name="model"/> to this row, which gets a new id.</summary>
    public void InitSoldierInfo(int id, CSoldier model)
    {
        Id = id;
        CopyFrom(model);
    }

    int Stat(string name) => (int)(SoldierStat.Find(stat => stat.Typ == name)?.Val ?? 0);
}
