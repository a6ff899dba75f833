namespace Skeln.Map;

/// <summary>Keeps its object's place, rotation and scale relative to the parent as they were at the start, whoever changes them.</summary>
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
