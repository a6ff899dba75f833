namespace Dizi.Game.Data;

/// <summary>One card: a soldier of some merge level, or a hero.</summary>
public class Solider
{
    public Solider(long id) : this(id, HeroGameData.SeverArmyId2ArmyId(id)) { }

    protected Solider(long id, int armyId)
    {
        this.id = id;
        this.armyId = armyId;
        cfg = CH<CArmy>.I(armyId);
        if (cfg is null) D.Error($"初始化Army单位配置未找到 id={id}, armyId={armyId}");
    }

    /// <summary>The army id of a soldier, or the id of a hero.</summary>
    public long id { get; }

    public int armyId { get; }
    public CArmy? cfg { get; }
    public int type => cfg?.ArmyType ?? 0;
    public int level => cfg?.Quality ?? 0;
    public bool isOwn { get; set; }
}
