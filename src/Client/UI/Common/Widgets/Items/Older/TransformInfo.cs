namespace Public;

/// <summary>A place under a parent.</summary>
public sealed class TransformInfo
{
    public Vector3 position, scale;
    public Quaternion rotation;

    /// <summary>Upright and in full size at the parent's origin.</summary>
    internal static TransformInfo Origin => new() { rotation = Quaternion.Identity, scale = Vector3.One };

    internal void ApplyTo(Transform transform)
    {
        transform.LocalPosition = position;
        transform.LocalRotation = rotation;
        transform.LocalScale = scale;
    }
}
