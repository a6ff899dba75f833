namespace Logic;

[Later("Map")]
public sealed class LMapEntityPlayerTroop : SessionIns<LMapEntityPlayerTroop>
{
    public int PlayerSelfTroopCount => 0;
}
