namespace Skeln.Map;

/// <summary>Keeps its object as it was at the start, relative to what it hangs on, whatever else moves, turns or scales it.</summary>
public sealed class StaticLocalObject : Component
{
    Vector3 position, scale;
    Quaternion rotation;

    protected override void OnStart()
    {
        position = Transform.LocalPosition;
        rotation = Transform.LocalRotation;
        scale = Transform.LocalScale;
    }

    protected override void OnUpdate() =>
        (Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale) = (position, rotation, scale);
}
