namespace UI;

public sealed class UIAllianceWarNpcRewardData : PopupData
{
    public int rewardCfgId;
}

/// <summary>Rewards for defeating an area's guards: those for every participant, and those for each place in the ranking.</summary>
[Popup("AllianceWar/UIAlliancewarKillReward")]
public sealed class UIAllianceWarNpcReward : DamageRewards
{
    protected override void OnShown() => Show(
        (Data as UIAllianceWarNpcRewardData)?.rewardCfgId ?? 0,
        [.. CH<CUnionNPCWarReward>.RawList().Select((row, index) => new RankReward($"{index + 1}", index + 1, row.Reward))]);
}
