namespace Logic;

/// <summary>Packs that extend the time for which the player earns income while away.</summary>
public sealed class OfflineGiftMgr : SessionIns<OfflineGiftMgr>
{
    const int SecondsPerHour = 3600;
    const int DefaultHours = 24;

    /// <summary>The hours that the bought packs add.</summary>
    public int GetAllOfflineGiftTimes() => GiftGameData.I.GetPeriodGiftDats(GiftTypeEnum.OffLine)
        .Where(gift => GiftGameData.I.CheckIsBuyHistory(gift.CfgId))
        .Sum(gift => gift.GetGiftParam1() / SecondsPerHour);

    public string GetOfflineEarnings() => $"{(int)(MetaConfig.idleMaxTime / SecondsPerHour)}";

    public string GetOfflineMaxEarnings()
    {
        int added = GetAllOfflineGiftTimes();
        int hours = added > 0 ? (int)(MetaConfig.idleMaxTime / SecondsPerHour) + added : DefaultHours;
        return $"{hours}";
    }
}
