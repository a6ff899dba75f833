namespace Public;

/// <summary>Position, rotation and scale below a parent.</summary>
public sealed class TransformInfo
{
    public Vector3 position, scale;
    public Quaternion rotation;

    /// <summary>The parent's origin, without rotation and at full size.</summary>
    internal static TransformInfo Origin => new() { rotation = Quaternion.Identity, scale = Vector3.One };

    internal void ApplyTo(Transform transform)
    {
        transform.LocalPosition = position;
        transform.LocalRotation = rotation;
        transform.LocalScale = scale;
    }
}
