namespace Logic;

[Later("Social")]
public sealed class OtherPlayerHeadCache : Ins<OtherPlayerHeadCache>
{
    public void Clear() { }
}
