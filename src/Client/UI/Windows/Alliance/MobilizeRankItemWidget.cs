namespace UI;

/// <summary>A row of the ranking, with either the holder of the place or its rewards.</summary>
public sealed class MobilizeRankItemWidget(SceneObject root) : UIWidgetBase(root)
{
    [PopupField("RankBg")] RankBgWidget rankBg;
    [PopupField("Info")] RankInfoWidget info;
    [PopupField("Rank")] RankIconWidget rank;
    [PopupField("Reward")] RewardsWidget reward;

    public void SetData(RankItem? entry, RankType type)
    {
        SetRootVisible(entry != null);
        if (entry == null) return;

        rankBg.SetData(entry.place);
        rank.SetData(MobilizeRankWidget.HasRank(entry, type) ? entry.place : 0);
        reward.SetRootVisible(false);
        info.SetRootVisible(true);
        info.SetData(entry, type);
    }

    public void SetData(MobilizeRankData? band)
    {
        SetRootVisible(band != null);
        if (band == null) return;

        rankBg.SetData(band.minPlace);
        rank.SetData(band.minPlace, band.maxPlace);
        info.SetRootVisible(false);
        reward.SetRootVisible(true);
        bool isOutOfRank = band.isSelf && !band.selfIsInRank;
        reward.SetData(isOutOfRank ? [] : band.rewards, isOutOfRank ? LocalizationMgr.Get("Alliance_Challenge_NotInRank") : "");
    }
}
