namespace Logic;

[Later("City")]
public sealed class CMMgr : Ins<CMMgr>
{
    public void Init() { }
    public void DeInit() { }
}
