namespace Logic;

[Later("Social")]
public sealed class OtherPlayerHeadCache : SessionIns<OtherPlayerHeadCache>
{
}
