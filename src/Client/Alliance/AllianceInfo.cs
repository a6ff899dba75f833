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
}
