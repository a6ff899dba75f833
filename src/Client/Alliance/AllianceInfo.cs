namespace Logic;

[Later("Alliance")]
public sealed class AllianceInfo
{
    public long Id => 0;
    public string NickName => "";
    public string Name => "";
    public uint Flag => 0;
    public long Power => 0;
    public int Num => 0;
    public int MaxNum => 0;
    public int PowerRank => 0;
    public string Desc => "";
    public bool NeedApply => false;
    public int Lang => 0;
    public long LeaderId => 0;
    public string LeaderName => "";
    public UnifyPlayerHead? LeaderHead => null;

    /// <summary>In milliseconds; 0 unless the alliance is being closed.</summary>
    public long disbandTimestamp => 0;
}
