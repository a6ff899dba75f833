namespace Logic;

[Later("Alliance")]
public sealed class AllianceInfo
{
    public long Id => 0;
    public string NickName => "";
    public string Name => "";
}
