namespace Logic;

[Later("City")]
public sealed class LEvolution : SessionIns<LEvolution>
{
    public EvolutionData? GetEvolutionData(int soldierType) => null;
    public void Init() { }
    public void InitData(IReadOnlyList<EvoInfo> evoInfos) { }

    public long produceFinishTime => 0;

    public int produceNum => 0;
}

[Later("City")]
public sealed class EvolutionData
{
    public CR8Evolution? ConfigData => null;
    public float CurPower => 0;
    public int[] GetSoldierSkillIdArr() => [];

    public bool CanToUp => false;

    public string CostEnoughToUpgrade => "";

    public bool ReadyToEvolute => false;

    public string CostEnoughToEvoLvUp => "";

    public int CanUpgradetTimes => 0;
}
