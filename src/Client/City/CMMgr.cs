namespace Logic;

/// <summary>The maps of the cities that somebody has asked for.</summary>
public sealed class CMMgr : SessionIns<CMMgr>
{
    const int UsualSize = 50;

    readonly Dictionary<long, CMCtrl> cityMapCtrlMap = [];

    public CMCtrl GetCtrl(long playerId)
    {
        if (cityMapCtrlMap.TryGetValue(playerId, out var city)) return city;

        return cityMapCtrlMap[playerId] = CH<CCityMapGrid>.RawList().FirstOrDefault() is { } ground
            ? new CMCtrl(ground.Width, ground.Height, ground.CityMapGrid)
            : new CMCtrl(UsualSize, UsualSize, [.. Enumerable.Repeat(CityGround.TCommon, UsualSize * UsualSize)]);
    }
}
