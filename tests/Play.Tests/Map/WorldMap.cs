using Skeln.Map;
using Land = Skeln.Map.Land;

namespace Testing;

/// <summary>The world map alone, as the offline scene shows it, and a camera that is put where a test wants it.</summary>
sealed class WorldMap
{
    /// <summary>The first and the last height of each way of looking at the world.</summary>
    public const float Street = 16, City = 60, Parchment = 7200;

    WorldMap()
    {
        Startup.ShowMap();
        Game.Frames(2);
        Game.Until(() => IsComplete);
    }

    public GameDriver Game { get; } = new();
    public Map Map => Map.currentMap!;
    public float Height => MapCameraMgr.currentCameraHeight;

    /// <summary>The land is cut, and what stands on it stands.</summary>
    bool IsComplete => MapMgr.MapRoot!.Get<Land>("Land").IsComplete && Map.frontLayer?.layerView!.IsComplete != false;

    public static void Run(Action<WorldMap> test, bool window = false) => Stage.Run(() => test(new()), window);

    /// <summary>Returns when all of the land there is to be seen.</summary>
    public void GoTo(float x, float z, float height)
    {
        MapCameraMgr.MoveCameraToTargetInstantly(Map.CalculateCameraPositionFromLookAtPosition(x, z, height, 0));
        Game.Frames(2);
        Game.Until(() => IsComplete);
    }
}
