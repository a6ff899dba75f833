namespace Logic;

[Later("Login")]
public sealed class LSwitchMgr : Ins<LSwitchMgr>
{
    public bool IsFunctionOpen(int id) => false;
}
