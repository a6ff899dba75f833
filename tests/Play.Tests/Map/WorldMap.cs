using Skeln.Map;
using Land = Skeln.Map.Land;

namespace Testing;

/// <summary>The world map alone, as the offline scene shows it, with a camera that tests can place anywhere.</summary>
sealed class WorldMap
{
    /// <summary>The camera height at which the paper map is shown.</summary>
    public const float Parchment = 7200;

    WorldMap()
    {
        Startup.ShowMap();
        Game.Frames(2);
        Game.Until(() => IsComplete);
    }

    public GameDriver Game { get; } = new();
    public Map Map => Map.currentMap!;
    public float Height => MapCameraMgr.currentCameraHeight;

    /// <summary>Whether the visible land has been built and everything on it is shown.</summary>
    bool IsComplete => MapMgr.MapRoot!.Get<Land>("Land").IsComplete && Map.frontLayer?.layerView!.IsComplete != false;

    public static void Run(Action<WorldMap> test, bool window = false) => Stage.Run(() => test(new()), window);

    /// <summary>Moves the camera, and waits until all visible land is complete.</summary>
    public void GoTo(float x, float z, float height)
    {
        MapCameraMgr.MoveCameraToTargetInstantly(Map.CalculateCameraPositionFromLookAtPosition(x, z, height, 0));
        Game.Frames(2);
        Game.Until(() => IsComplete);
    }
}
