namespace Cfg.G;

/// <summary>An id beyond the file gives a copy of the highest level of its kind.</summary>
public partial class CSoldier
{
    public override bool IsGenerateConfig => true;

    /// <summary>The text key, not the text.</summary>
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

    /// <summary>How many soldiers these hit points stand for. One who is hurt counts only when nobody else is left.</summary>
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
        InitSoldierInfo(id, Tables.Get<CSoldier>(CR8Soldier.IdOf(kind, Math.Min(CR8Soldier.HighestLevel, level))));
    }

    /// <summary>Takes every column of <paramref name="model"/> under a new id.</summary>
    public void InitSoldierInfo(int id, CSoldier model)
    {
        Id = id;
        CopyFrom(model);
    }

    int Stat(string name) => (int)(SoldierStat.Find(stat => stat.Typ == name)?.Val ?? 0);
}
