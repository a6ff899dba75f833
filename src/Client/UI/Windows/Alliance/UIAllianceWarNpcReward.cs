namespace UI;

public sealed class UIAllianceWarNpcRewardData : PopupData
{
    public int rewardCfgId;
}

/// <summary>What beating an area's guards brings: to everybody who has fought them, and by place.</summary>
[Popup("AllianceWar/UIAlliancewarKillReward")]
public sealed class UIAllianceWarNpcReward : DamageRewards
{
    protected override void OnShown() => Show(
        (Data as UIAllianceWarNpcRewardData)?.rewardCfgId ?? 0,
        [.. CH<CUnionNPCWarReward>.RawList().Select((row, index) => new PlaceReward($"{index + 1}", index + 1, row.Reward))]);
}
