namespace Logic;

[Later("Map")]
public sealed class LMapEntityPlayerTroop : Ins<LMapEntityPlayerTroop>
{
    public int PlayerSelfTroopCount => 0;
}
