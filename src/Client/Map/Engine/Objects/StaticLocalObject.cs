namespace Skeln.Map;

/// <summary>Keeps the object's initial position, rotation and scale relative to its parent, and undoes any changes to them.</summary>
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

    protected override void OnUpdate()
    {
        Transform.LocalPosition = position;
        Transform.LocalRotation = rotation;
        Transform.LocalScale = scale;
    }
}
