namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceGiftGameData
{
    public int TotalRedPoint => 0;
}
