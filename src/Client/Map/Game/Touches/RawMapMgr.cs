using Skeln.Map;

namespace Skeln;

/// <summary>Checks for gestures on the map once per frame.</summary>
public static class RawMapMgr
{
    static readonly List<IMapTouch> validTouches = [];

    public static void Init() => TouchManager.Init();

    public static void Update()
    {
        validTouches.Clear();
        TouchManager.GetTouchesForMap(validTouches);
        GestureManager.Update(validTouches);
    }
}
