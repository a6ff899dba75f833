using Skeln.Map;

namespace Skeln;

/// <summary>Turns a ring of clouds about its middle, as long as the camera is above it.</summary>
public sealed class MapCraterCloudParent : Component
{
    /// <summary>In degrees a second.</summary>
    public float rotationSpeed = 1;

    protected override void OnUpdate()
    {
        if (MapCameraMgr.currentCameraHeight < Transform.Position.Y) return;

        Transform.LocalEuler += new Vector3(0, rotationSpeed * Clock.Delta, 0);
    }
}

/// <summary>A cloud that makes way for the camera, as long as that is above it.</summary>
public sealed class MapCraterCloud : Component
{
    const float FarthestWay = 1000;

    public bool MoveFromCameraDistance;

    /// <summary>The distance of the camera from which on it no longer moves the cloud.</summary>
    public float fadeOutDistanceStart = 2000;

    Vector3 defaultPosition, maxPosition;

    protected override void OnStart()
    {
        defaultPosition = Transform.LocalPosition;
        maxPosition = defaultPosition - FarthestWay * Transform.Forward;
    }

    protected override void OnUpdate()
    {
        if (!MoveFromCameraDistance || MapMgr.MapCamera.Alive is not { } camera) return;
        if (MapCameraMgr.currentCameraHeight < Transform.Position.Y) return;

        float distance = Vector3.Distance(camera.Transform.Position, Transform.Position);
        float nearness = Math.Clamp(1 - distance / fadeOutDistanceStart, 0, 1);
        Transform.LocalPosition = Vector3.Lerp(defaultPosition, maxPosition, nearness);
    }
}
