namespace Logic;

[Later("Data")]
public sealed class LPlayer : Ins<LPlayer>
{
    public long PlayerID { get; set; }
    public string PlayerName { get; set; } = "";
}
