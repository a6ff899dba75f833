namespace Logic;

[Later("Social")]
public sealed class LFeed : SessionIns<LFeed>
{
    public void Init() { }
}
