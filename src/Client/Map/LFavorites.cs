namespace Logic;

[Later("Map")]
public sealed class LFavorites : Ins<LFavorites>
{
    public void Init() { }
    public void DeInit() { }
}
