namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceMobilizeGameData
{
    public int GetMobilizeRedCount() => 0;
}
