namespace Logic;

/// <summary>The ground maps of cities, created when they are first needed.</summary>
public sealed class CMMgr : SessionIns<CMMgr>
{
    const int UsualSize = 50;

    readonly Dictionary<long, CMCtrl> cityMapCtrlMap = [];

    public CMCtrl GetCtrl(long playerId) => cityMapCtrlMap.GetOrAdd(playerId, _ => EmptyCity());

    static CMCtrl EmptyCity() => CH<CCityMapGrid>.RawList().FirstOrDefault() is { } ground
        ? new(ground.Width, ground.Height, ground.CityMapGrid)
        : new(UsualSize, UsualSize, [.. Enumerable.Repeat(CityGround.TCommon, UsualSize * UsualSize)]);
}
