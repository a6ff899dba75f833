namespace UI;

public sealed class UIDragonNestGuardRewardPopupData : PopupData
{
    public int bossLv = 1;
}

/// <summary>What wearing down a nest's guard earns: for each attack, and by place at the end.</summary>
[Popup("Map/UIDragonNestGuardReward")]
public sealed class UIDragonNestGuardRewardPopUp : DamageRewards
{
    protected override void OnShown()
    {
        int level = (Data as UIDragonNestGuardRewardPopupData)?.bossLv ?? 1;
        Show(MetaConfig.Monster_Kill_Reward, [.. AllianceWarGameData.GetNestGuardRewardCfgByLv(level).Select(Describe)]);
    }

    /// <summary>Describes a band of places. Only one that is a single place wears a medal.</summary>
    static PlaceReward Describe(CNestGuardRewardGrad band)
    {
        int medal = band.Rank is [var first, var last] && first == last ? first : 0;
        return new(LocalizationMgr.Get(band.RewardGrade), medal, band.Reward);
    }
}
