namespace Game.Data;

[Later("Alliance")]
public sealed class ThroneWarGameData : SessionIns<ThroneWarGameData>
{
    public ThroneCityInfo? ThroneWarCityInfo => null;
    public int GetThroneWarGiftCount(int giftId) => 0;
}
