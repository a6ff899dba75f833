/*
 * Passes on TouchManager's touches, and the arrow and page keys while it accepts them for
 * scrolling.
 */
namespace Skeln.Map;

/// <summary>Gives the map engine access to touches and keys.</summary>
public sealed class MapTouchManagerProxy : IMapTouchManager
{
    public int touchCount => TouchManager.touchCount;
    public int deviceTouchCount => TouchManager.deviceTouchCount;
    /// <summary>
    /// The keys are tested first, which spares AcceptsScrollKeys its search for UI elements while
    /// none is pressed.
    /// </summary>
    public Vector2 arrows => Input.Arrows != default && TouchManager.AcceptsScrollKeys ? Input.Arrows : default;
    public int pages => Input.Pages != 0 && TouchManager.AcceptsScrollKeys ? Input.Pages : 0;
    public IMapTouch GetTouch(int index) => TouchManager.GetTouch(index);
    public void Update() { }
}
