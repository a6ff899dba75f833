namespace Game.Data;

/// <summary>The last scout report of each target.</summary>
public sealed class ReconGameData : SessionIns<ReconGameData>
{
    readonly Dictionary<long, ScoutInfo> scoutInfoDic = [];

    public void Init() { }

    public void OnGetScoutList(ScoutListAck list) => list.infos.ForEach(UpdateReconData);

    public void UpdateReconData(ScoutInfo report) => scoutInfoDic[report.targetId] = report;

    public ScoutInfo? GetTargetReconData(long targetId) => scoutInfoDic.GetValueOrDefault(targetId);

    /// <summary>Returns false if the last report is recent enough to be shown again.</summary>
    public bool CheckCanRecon(long targetId, out ScoutInfo? report)
    {
        report = GetTargetReconData(targetId);
        return report == null || (GameTime.Time - report.timestamp) / 1000 > MetaConfig.SpyInfomationSaveTime;
    }
}

public static class ReconUtils
{
    /// <summary>Returns a text that says how long ago a report was made.</summary>
    /// <param name="time">The time of the report, in milliseconds.</param>
    public static string GetReconTimeFormat(long time)
    {
        int minutes = (int)TimeSpan.FromMilliseconds(GameTime.Time - time).TotalMinutes;
        return minutes < 1 ? LocalizationMgr.Get("Map_Scout_Time1") : LocalizationMgr.Format("Map_Scout_Time2", minutes);
    }
}
