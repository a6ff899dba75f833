namespace Game.Data;

[Later("Shop")]
public sealed class AdEventGameData
{
    public bool IsJumpLevel { get; set; }
    public CEvents? Cfg => null;
}
