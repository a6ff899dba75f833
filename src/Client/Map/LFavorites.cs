namespace Logic;

[Later("Map")]
public sealed class LFavorites : SessionIns<LFavorites>
{
    public void Init() { }
}
