namespace UI;

public sealed class UIDragonNestGuardRewardPopupData : PopupData
{
    public int bossLv = 1;
}

/// <summary>Rewards for damaging a nest's guard: those for an attack, and those for the final ranking.</summary>
[Popup("Map/UIDragonNestGuardReward")]
public sealed class UIDragonNestGuardRewardPopUp : DamageRewards
{
    protected override void OnShown()
    {
        int level = (Data as UIDragonNestGuardRewardPopupData)?.bossLv ?? 1;
        Show(MetaConfig.Monster_Kill_Reward, [.. AllianceWarGameData.GetNestGuardRewardCfgByLv(level).Select(Describe)]);
    }

    /// <summary>Describes a range of places. It only has a medal if it consists of a single place.</summary>
    static RankReward Describe(CNestGuardRewardGrad band)
    {
        int medal = band.Rank is [var first, var last] && first == last ? first : 0;
        return new(LocalizationMgr.Get(band.RewardGrade), medal, band.Reward);
    }
}
