using Amount = Cfg.ConstConfig.CValTypId_isi;

namespace Logic;

// Whether an alliance is being founded, and what that and later changes cost.
public sealed partial class LAllianceMgr
{
    const int RenameCostId = 10131025;
    const int FlagCostId = 175;

    public bool UnionCreating() => LAllianceCreate.I.IsCreating;

    public Amount? CreateUnionCoinNum() => MetaConfig.create_union_cost_coin.FirstOrDefault();
    public int CreateUnionNameCoinNum() => CH<CConstConfig>.I(RenameCostId)?.Quintuple.FirstOrDefault()?.Val ?? 0;
    public int CreateUnionNickNameCoinNum() => CreateUnionNameCoinNum();
    public int CreateUnionFlagCoinNum() => CH<CR8Config>.I(FlagCostId)?.Quintuple.FirstOrDefault()?.Val ?? 0;
}
