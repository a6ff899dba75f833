namespace Logic;

[Later("Social")]
public sealed class HeadIconManage : Ins<HeadIconManage>
{
    public void ClearCacheHeadIcon(string url) { }
}
