namespace Cfg.G;

public partial class CR8Dragon
{
    public int MaxAtkCount => TroopActInfo.MaxAtkCount;

    /// <inheritdoc cref="CMaxAtkCountDelayCd_iii.RandomDelay"/>
    public float AtkDelay => TroopActInfo.RandomDelay();

    /// <summary>In seconds.</summary>
    public float AtkCd => TroopActInfo.Cd / 1000f;

    public List<string> GetAttackActNames() => Tables.ActNames(TroopAct.Atk);
    public List<string> GetDeadActNames() => Tables.ActNames(TroopAct.Dead);
    public List<string> GetTroopAttackActNames() => Tables.ActNames(TroopAct.Troop);
    public List<string> GetTroopUnderAttackActNames() => Tables.ActNames(TroopAct.Beatk);
}
