namespace Game.Data;

[Later("Alliance")]
public sealed class AllianceWarGameData
{
    public void UpdateOwnerAllianceWarAreaInfo() { }
    public bool IsAutoOpenUIAllianceWarArea { get; set; }
}
