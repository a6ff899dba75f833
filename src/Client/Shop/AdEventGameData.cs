namespace Game.Data;

[Later("Shop")]
public sealed class AdEventGameData : SessionIns<AdEventGameData>
{
    public bool IsJumpLevel { get; set; }
    public CEvents? Cfg => null;
}
