namespace Platform;

/// <summary>A shape that is hit by rays and detected by triggers. Colliders never push anything.</summary>
public abstract class Collider : Component
{
    /// <summary>Contacts are only reported if at least one of the two colliders is a trigger.</summary>
    public bool Trigger { get; set; }

    /// <summary>In world space.</summary>
    public Bounds Bounds => Shape.Bounds;

    /// <summary>The colliders that it touched at the last check, if its object has callbacks for contacts.</summary>
    internal List<Collider> Touching { get; } = [];

    internal abstract Shape Shape { get; }

    /// <summary>Distance along the ray at which it enters the shape. Null if it doesn't.</summary>
    internal virtual float? Cast(Ray ray) => Shape.Cast(ray);

    internal virtual bool Reaches(Vector3 center, float radius) => Shape.DistanceTo(center) <= radius;

    /// <summary>The outward normal at a point on the surface.</summary>
    internal virtual Vector3 NormalAt(Vector3 point) => Shape.NormalAt(point);

    protected override void OnEnable() => Physics.Colliders.Add(this);

    protected override void OnDisable()
    {
        Physics.Colliders.Remove(this);
        Touching.Clear();

        // The others don't get OnTriggerExit. An object that returns from a pool causes OnTriggerEnter again.
        foreach (var other in Physics.Colliders) other.Touching.Remove(this);
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    internal override Shape Shape => Shape.Box(Transform, new(Center, Size));
}

/// <summary>Always stays a sphere. If the scale is uneven, its largest component is used.</summary>
public sealed class SphereCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; } = .5f;

    internal override Shape Shape
    {
        get
        {
            var scale = Vector3.Abs(Transform.WorldScale);
            return new(Transform.ToWorld(Center), Quaternion.Identity, default, Radius * Math.Max(scale.X, Math.Max(scale.Y, scale.Z)));
        }
    }
}

public sealed class CapsuleCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; } = .5f;

    /// <summary>Total length, including both ends.</summary>
    public float Height { get; set; } = 2;

    /// <summary>0 is x, 1 is y, 2 is z.</summary>
    public int Axis { get; set; } = 1;

    internal override Shape Shape
    {
        get
        {
            var scale = Vector3.Abs(Transform.WorldScale);
            float radius = Radius * Math.Max(scale[(Axis + 1) % 3], scale[(Axis + 2) % 3]);
            var half = Vector3.Zero.WithElement(Axis, Math.Max(0, Height * scale[Axis] / 2 - radius));
            return new(Transform.ToWorld(Center), Transform.Rotation, half, radius);
        }
    }
}
