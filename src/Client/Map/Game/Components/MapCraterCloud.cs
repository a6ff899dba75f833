using Skeln.Map;

namespace Skeln;

/// <summary>Rotates a ring of clouds while the camera is above it.</summary>
public sealed class MapCraterCloudParent : Component
{
    /// <summary>In degrees per second.</summary>
    public float rotationSpeed = 1;

    protected override void OnUpdate()
    {
        if (MapCameraMgr.currentCameraHeight < Transform.Position.Y) return;

        Transform.LocalEuler += new Vector3(0, rotationSpeed * Clock.Delta, 0);
    }
}

/// <summary>A cloud that moves out of the camera's way while the camera is above it.</summary>
public sealed class MapCraterCloud : Component
{
    const float MaxDistance = 1000;

    public bool MoveFromCameraDistance;

    /// <summary>Distance at which the camera starts to push the cloud away.</summary>
    public float fadeOutDistanceStart = 2000;

    Vector3 defaultPosition, maxPosition;

    protected override void OnStart()
    {
        defaultPosition = Transform.LocalPosition;
        maxPosition = defaultPosition - MaxDistance * Transform.Forward;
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
