namespace Logic;

[Later("City")]
public sealed class CMMgr : SessionIns<CMMgr>
{
    public void Init() { }
}
