namespace UI;

[Later("Login")]
public sealed class ReconnectManager : Ins<ReconnectManager>
{
    public void Init() { }
    public void Clear() { }
}
