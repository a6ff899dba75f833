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
    public void Init(LoginAck login)
    {
        PlayerID = login.playerID;
        MessageMgr.RegisterMsg<PlayerInfoAck>(this, _ => ShopDataLoadingMgr.I.InitData());
    }

    public void DeInit() { }
    public void Update() { }
    public void UnLockFrameListReq() { }
    public void DoPlayerCounterReq() { }
    public int ServerId { get; set; }
    public long ServFirstOpenTime => 0;
    public GameEngine.Player? getPlayer() => null;
}
