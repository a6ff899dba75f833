namespace Logic;

/// <summary>Part of an event. Prepares the data for its window from the latest notice.</summary>
public abstract class ActivityModule
{
    public int ModuleId { get; init; }
    public long ActId { get; init; }

    /// <summary>Number for the event's red dot, such as rewards that can be claimed.</summary>
    public virtual int RedNum => 0;

    protected static ActivityGameData Data => ActivityGameData.I;

    public virtual void RefreshData() { }
}

/// <summary>What all banners show.</summary>
public class ActivityBannerModule : ActivityModule
{
    Actv? Record => Data.GetActvById(ActId);

    public ActvClientInfo? data => Record?.clientInfo;
    public int BannerImg => data?.bannerImg ?? 0;

    /// <summary>Localization keys.</summary>
    public string Title => data?.lcBannerTitle ?? "";
    public string Desc => data?.lcBannerDesc ?? "";
    public string Tips => data?.lcTips ?? "";

    public List<TypIDVal> rewards => data?.DisplayReward ?? [];
    public List<TypIDVal> FinalReward => data?.finalReward ?? [];
    public List<int> FinalRewardIcon => data?.finalRewardIcon ?? [];

    public long Startime => Record?.startTs ?? 0;
    public long EndTime => Record?.endTs ?? 0;
    public long CloseTime => Record?.closeTs ?? 0;
}
