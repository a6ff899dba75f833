namespace Platform;

/// <summary>A shape that rays hit and triggers notice. Nothing is ever pushed.</summary>
public abstract class Collider : Component
{
    /// <summary>Two colliders have contact only if one of them is a trigger. No other component is needed.</summary>
    public bool Trigger { get; set; }

    /// <summary>In the world.</summary>
    public Bounds Bounds => Shape.Bounds;

    /// <summary>Whom its object has been told about with OnTriggerEnter.</summary>
    internal List<Collider> Touching { get; } = [];

    internal abstract Shape Shape { get; }

    /// <summary>How far along the ray it is entered; null for a miss, and for a ray that starts inside.</summary>
    internal virtual float? Cast(Ray ray) => Shape.Cast(ray);

    internal virtual bool Reaches(Vector3 center, float radius) => Shape.DistanceTo(center) <= radius;

    /// <summary>Away from the surface, at a point on it.</summary>
    internal virtual Vector3 NormalAt(Vector3 point) => Shape.NormalAt(point);

    protected override void OnEnable() => Physics.Colliders.Add(this);

    protected override void OnDisable()
    {
        Physics.Colliders.Remove(this);
        Touching.Clear();

        // The others aren't told that it has left: whoever comes back from a pool enters anew.
        foreach (var other in Physics.Colliders) other.Touching.Remove(this);
    }
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; } = Vector3.One;

    internal override Shape Shape => Shape.Box(Transform, new(Center, Size));
}

/// <summary>Stays round: of an uneven scale the largest part counts.</summary>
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

    /// <summary>Its length from tip to tip.</summary>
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
