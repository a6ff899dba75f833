namespace Logic;

[Later("Social")]
public sealed class LFeed : Ins<LFeed>
{
    public void Init() { }
}
