namespace Logic;

[Later("Data")]
public sealed class LPlayer : Ins<LPlayer>
{
    public long PlayerID { get; set; }
    public string PlayerName { get; set; } = "";
    public long UnionID { get; set; }
    public int Horde { get; set; }

    public string? GetPlayerName() => PlayerName;

    public double PayTotal { get; set; }
}
