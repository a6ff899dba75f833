namespace Platform;

/// <summary>
/// Position, rotation and scale of an object. Coordinates are left-handed: x right, y up, z forward. Angles are in degrees.
/// </summary>
public class Transform : Component
{
    Vector3 localPosition, localEuler, localScale = Vector3.One;
    Quaternion localRotation = Quaternion.Identity;
    Matrix4x4 localToWorld;

    /// <summary>Whether the matrix must be recalculated.</summary>
    bool stale = true;

    /// <summary>Whether the angles are those that were last set, so that they needn't be derived from the rotation.</summary>
    bool eulerKnown = true;

    /// <summary>Counts how many times the matrix has been calculated.</summary>
    int version;

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition == value) return;

            localPosition = value;
            Moved();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (localRotation == value) return;

            localRotation = value == default ? Quaternion.Identity : value;
            eulerKnown = false;
            Moved();
        }
    }

    /// <summary>When read, each angle is between 0 and 360.</summary>
    public Vector3 LocalEuler
    {
        get => eulerKnown ? localEuler : localRotation.Euler;
        set
        {
            LocalRotation = Quaternion.FromEuler(value);
            localEuler = VectorExtensions.WrapDegrees(value);
            eulerKnown = true;
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;

            localScale = value;
            Moved();
        }
    }

    public Vector3 Position
    {
        get => Above is not { } above ? LocalPosition
            : Shift == default ? LocalToWorld.Translation
            : above.ToWorld(LocalPosition);
        set => LocalPosition = Above?.ToLocal(value) ?? value;
    }

    public Quaternion Rotation
    {
        get => Above is { } above ? above.Rotation * localRotation : localRotation;
        set => LocalRotation = Above is { } above ? Quaternion.Conjugate(above.Rotation) * value : value;
    }

    public Vector3 Euler
    {
        get => Above is { Rotation.IsIdentity: false } ? Rotation.Euler : LocalEuler;
        set
        {
            if (Above is { Rotation.IsIdentity: false })
                Rotation = Quaternion.FromEuler(value);
            else
                LocalEuler = value;
        }
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>The product of all scales from the root down. Only approximate if an object is rotated inside an uneven scale.</summary>
    public Vector3 WorldScale => Above is { } above ? above.WorldScale * localScale : localScale;

    public Matrix4x4 LocalToWorld
    {
        get
        {
            if (stale) Refresh();
            return localToWorld;
        }
    }

    /// <summary>
    /// Offset by which a clip has moved the object. It isn't included in the object's own position, so it doesn't affect layout.
    /// </summary>
    internal Vector3 Shift
    {
        get;
        set
        {
            if (field == value) return;

            field = value;
            Moved();
        }
    }

    internal Matrix4x4 LocalMatrix
    {
        get
        {
            var matrix = Matrix4x4.CreateScale(localScale);
            if (!localRotation.IsIdentity) matrix *= Matrix4x4.CreateFromQuaternion(localRotation);
            matrix.Translation = LocalPosition + Shift;
            return matrix;
        }
    }

    /// <summary>Axes with a scale of 0 are mapped to 0.</summary>
    internal Matrix4x4 WorldToLocal
    {
        get
        {
            if (Matrix4x4.Invert(LocalToWorld, out var inverse)) return inverse;

            var undo = Matrix4x4.CreateTranslation(-LocalPosition) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(localRotation))
                * Matrix4x4.CreateScale(Divide(Vector3.One, localScale, Vector3.Zero));
            return Above is { } above ? above.WorldToLocal * undo : undo;
        }
    }

    /// <summary>Changes whenever the position in the world may have changed.</summary>
    internal int WorldVersion
    {
        get
        {
            if (stale) Refresh();
            return version;
        }
    }

    internal (Vector3 Position, Quaternion Rotation, Vector3 Scale) WorldPlace => (Position, Rotation, WorldScale);

    Transform? Above => SceneObject.Parent?.Transform;

    public void ResetLocal()
    {
        LocalPosition = Vector3.Zero;
        LocalEuler = Vector3.Zero;
        LocalScale = Vector3.One;
    }

    /// <summary>Rotates the object so that <see cref="Forward"/> points towards the point.</summary>
    public void LookAt(Vector3 point)
    {
        if (point != Position) Rotation = Quaternion.Facing(point - Position);
    }

    /// <summary>Moves it along its own axes.</summary>
    public void Move(Vector3 step) => Position += Vector3.Transform(step, Rotation);

    public Vector3 ToWorld(Vector3 localPoint) => Vector3.Transform(localPoint, LocalToWorld);
    public Vector3 ToLocal(Vector3 worldPoint) => Vector3.Transform(worldPoint, WorldToLocal);

    /// <summary>Marks the matrices here and below as outdated, and notifies the object's components.</summary>
    internal void Moved()
    {
        Invalidate();
        foreach (var component in SceneObject.Components) component.OnMoved();
    }

    /// <summary>
    /// Called when the object has a new parent, or its parent has become a rectangle. With <paramref name="keepPlace"/>, rotation and scale
    /// are already adjusted.
    /// </summary>
    internal virtual void OnReparented(bool keepPlace, Vector3 worldPosition)
    {
        Moved();
        if (keepPlace) Position = worldPosition;
    }

    /// <summary>Called when a component of the object was added, removed, enabled or disabled.</summary>
    internal virtual void OnComponentSwitched(Component component) { }

    internal void TurnAndScaleTo((Vector3 Position, Quaternion Rotation, Vector3 Scale) place)
    {
        Rotation = place.Rotation;
        LocalScale = Divide(place.Scale, Above?.WorldScale ?? Vector3.One, localScale);
    }

    internal override void CopyFrom(Component original, CloneMap map)
    {
        var other = (Transform)original;
        localPosition = other.localPosition;
        localRotation = other.localRotation;
        localScale = other.localScale;
        localEuler = other.localEuler;
        eulerKnown = other.eulerKnown;
        Invalidate();
    }

    void Refresh()
    {
        localToWorld = Above is { } above ? LocalMatrix * above.LocalToWorld : LocalMatrix;
        stale = false;
        version++;
    }

    /// <summary>If a transform is already stale, everything below it is too, so the recursion ends there.</summary>
    void Invalidate()
    {
        if (stale) return;

        stale = true;
        foreach (var child in SceneObject.ChildSpan) child.Transform.Invalidate();
    }

    static Vector3 Divide(Vector3 value, Vector3 by, Vector3 ifZero) =>
        Vector3.ConditionalSelect(Vector3.Equals(by, Vector3.Zero), ifZero, value / by);
}
