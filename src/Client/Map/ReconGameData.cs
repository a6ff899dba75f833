namespace Game.Data;

/// <summary>The last scout report of each target.</summary>
public sealed class ReconGameData : SessionIns<ReconGameData>
{
    readonly Dictionary<long, ScoutInfo> scoutInfoDic = [];

    public void Init() { }

    public void OnGetScoutList(ScoutListAck list) => list.infos.ForEach(UpdateReconData);

    public void UpdateReconData(ScoutInfo report) => scoutInfoDic[report.targetId] = report;

    public ScoutInfo? GetTargetReconData(long targetId) => scoutInfoDic.GetValueOrDefault(targetId);

    /// <summary>Returns false if the last report is still recent. It is then shown instead of sending another scout.</summary>
    public bool CheckCanRecon(long targetId, out ScoutInfo? report)
    {
        report = GetTargetReconData(targetId);
        return report == null || (GameTime.Time - report.timestamp) / 1000 > MetaConfig.SpyInfomationSaveTime;
    }
}

public static class ReconUtils
{
    /// <summary>How long ago a report was made.</summary>
    public static string GetReconTimeFormat(long time)
    {
        int minutes = (int)TimeSpan.FromMilliseconds(GameTime.Time - time).TotalMinutes;
        return minutes < 1 ? LocalizationMgr.Get("Map_Scout_Time1") : LocalizationMgr.Format("Map_Scout_Time2", minutes);
    }
}
