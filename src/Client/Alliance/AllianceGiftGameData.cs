namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceGiftGameData : SessionIns<AllianceGiftGameData>
{
    public int TotalRedPoint => 0;
}
