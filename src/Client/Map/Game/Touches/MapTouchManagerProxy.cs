namespace Skeln.Map;

/// <summary>Lets the map engine read the touches.</summary>
public sealed class MapTouchManagerProxy : IMapTouchManager
{
    public int touchCount => TouchManager.touchCount;
    public int deviceTouchCount => TouchManager.deviceTouchCount;
    public IMapTouch GetTouch(int index) => TouchManager.GetTouch(index);
    public void Update() { }
}
