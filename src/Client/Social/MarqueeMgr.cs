namespace Logic;

[Later("Social")]
public sealed class MarqueeMgr : Ins<MarqueeMgr>
{
    public void Init() { }
}
