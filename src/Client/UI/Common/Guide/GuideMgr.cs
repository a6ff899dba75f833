namespace Guide;

[Later("Tutorial")]
public sealed class GuideMgr : Ins<GuideMgr>
{
    public void DeInit() { }
}
