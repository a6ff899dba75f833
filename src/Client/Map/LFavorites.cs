namespace Logic;

[Later("Map")]
public sealed class LFavorites : SessionIns<LFavorites>
{
    public void Init() { }
    public void ReqCoordsFavorites() { }
    public void ReqCoordsFavoritesMark(int x, int z, string desc, CoordsType type) { }
    public void ReqCoordsFavoritesDel(long id) { }
}
