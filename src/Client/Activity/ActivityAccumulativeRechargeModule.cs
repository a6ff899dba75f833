namespace Logic;

/// <summary>Rewards for buying diamonds.</summary>
public sealed class ActivityAccumulativeRechargeModule : ActivityModule
{
    public int cumulative { get; private set; }

    /// <summary>Index of the last step reached; -1 if there is none.</summary>
    public int stallNow { get; private set; } = -1;

    public IReadOnlyList<RechargeData> rewards { get; private set; } = [];

    public override int RedNum => rewards.Count(step => !step.isReward && cumulative >= step.cfg.gem);

    public override void RefreshData()
    {
        if (Data.GetActvRechargeById(ActId) is not { } notice) return;

        cumulative = notice.cumulative;
        stallNow = notice.cfg.FindLastIndex(step => step.gem <= cumulative);
        rewards = [.. notice.cfg.Select((step, index) => new RechargeData(step, IsClaimed(step), isCanGet: index == stallNow))];

        bool IsClaimed(RechargeCfg step) => notice.ri.Exists(claim => claim.cfgID == step.cfgID && claim.isReward);
    }
}

/// <summary>A step of the rewards for buying diamonds.</summary>
/// <param name="isReward">Whether the reward was claimed.</param>
/// <param name="isCanGet">Whether this is the last step that was reached.</param>
public sealed record RechargeData(RechargeCfg cfg, bool isReward, bool isCanGet);

public sealed class ActivityAccumulativeRechargeBannerModule : ActivityBannerModule
{
    public int DiamondCount => Data.GetActvRechargeById(ActId)?.cumulative ?? 0;
}
