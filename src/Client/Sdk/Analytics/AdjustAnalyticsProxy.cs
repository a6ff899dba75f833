using Skeln.Analytics;

namespace Skeln;

/// <summary>Determines which campaign a player came from. Started with an app token and a secret of five numbers.</summary>
public sealed class AdjustAnalyticsProxy() : Proxy(SDKAnalytics.Mode.Adjust)
{
    public sealed record AdjustAttributionInfo(
        string adid = Unknown, string network = Unknown, string adgroup = Unknown, string campaign = Unknown,
        string creative = Unknown, string clickLabel = Unknown, string trackerName = Unknown, string trackerToken = Unknown)
    {
        internal string[] Lines() => [adid, network, adgroup, campaign, creative, clickLabel, trackerName, trackerToken];

        internal static AdjustAttributionInfo Of(string[] lines) =>
            new(lines[0], lines[1], lines[2], lines[3], lines[4], lines[5], lines[6], lines[7]);
    }

    const string Unknown = "empty";

    static string AdjustAttributionInfoRecordPath => Path.Combine(Folders.Data, "adjustattributioninfo.info");

    /// <summary>The latest attribution reported by the service, possibly in an earlier session.</summary>
    public AdjustAttributionInfo Attribution { get; private set; } = new();

    public override string GetADID() => Attribution.adid == Unknown ? "" : Attribution.adid;

    /// <summary>Stores a new attribution. Empty fields keep their previous values.</summary>
    public void AttributionChangedDelegate(AdjustAttributionInfo reported)
    {
        var lines = reported.Lines().Zip(Attribution.Lines(), (news, previous) => news == "" ? previous : news.ReplaceLineEndings(" "));
        var merged = AdjustAttributionInfo.Of([.. lines]);
        if (merged == Attribution) return;

        Attribution = merged;
        string text = string.Concat(merged.Lines().Select(line => line + '\n'));
        TryAccessFile(() => File.WriteAllText(AdjustAttributionInfoRecordPath, text));
    }

    protected override void OnStarted()
    {
        CallbackParameters["open_udid"] = Plorn.Foundation.OpenUUIDs()[0];
        TryAccessFile(ReadAttribution);
    }

    void ReadAttribution()
    {
        if (!File.Exists(AdjustAttributionInfoRecordPath)) return;

        string[] lines = File.ReadAllLines(AdjustAttributionInfoRecordPath);
        if (lines.Length >= 8) Attribution = AdjustAttributionInfo.Of(lines);
    }

    static void TryAccessFile(Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The attribution file can't be read or written: {fault.Message}");
        }
    }
}
