namespace Game.Map.MapLand;

[Later("Board")]
public sealed class MapComposeInfo
{
    public MapLandInfo[] ComposeSoldierArr => [];
    public MapLandInfo? GetMapLandInfoByObj(SceneObject obj) => null;
    public void UpdateMapLandInfo(MapLandInfo land, Sprite.SpriteData? data) { }
    public void Clear() { }
    public void SetComposeUnlockData(int synthesisPosNum) { }
}
