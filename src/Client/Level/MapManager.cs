namespace Game.Map;

/// <summary>The board of the level game.</summary>
[Later("Level")]
public sealed class MapManager : Ins<MapManager>
{
    public void CanDragOnMap(bool canDrag) { }
    public void PlayLevelBgm() { }
    public void ShowEggHp(int hp) { }
    public void ShowEgg(bool isCracked) { }
    public void Init() { }
    public void UnInit() { }
    public void MapOperationIsFirstInGame(bool isFirst) { }
    public MapInfo? MapInfo_ => null;
}
