namespace Logic;

[Later("Boot")]
public sealed class AdTimingMgr : Ins<AdTimingMgr>
{
    /// <summary>An advert is showing.</summary>
    public bool adState;
}
