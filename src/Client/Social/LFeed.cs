namespace Logic;

[Later("Social")]
public sealed class LFeed : SessionIns<LFeed>
{
    public void Init() { }
    public void Follow(long playerId) { }
    public void UnFollow(long playerId) { }
}
