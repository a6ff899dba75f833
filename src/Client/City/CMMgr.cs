namespace Logic;

/// <summary>The ground maps of cities, created when they are first needed.</summary>
public sealed class CMMgr : SessionIns<CMMgr>
{
    const int DefaultSize = 50;

    readonly Dictionary<long, CMCtrl> cityMapCtrlMap = [];

    public CMCtrl GetCtrl(long playerId) => cityMapCtrlMap.GetOrAdd(playerId, _ => CreateEmptyCity());

    static CMCtrl CreateEmptyCity() => CH<CCityMapGrid>.RawList().FirstOrDefault() is { } ground
        ? new(ground.Width, ground.Height, ground.CityMapGrid)
        : new(DefaultSize, DefaultSize, [.. Enumerable.Repeat(CityGround.TCommon, DefaultSize * DefaultSize)]);
}
