using System.Numerics;

namespace Platform;

/// <summary>Contacts need no other component.</summary>
public abstract class Collider : Component
{
    public bool Trigger { get; set; }
    public Bounds Bounds => default;
}

public sealed class BoxCollider : Collider
{
    public Vector3 Center { get; set; }
    public Vector3 Size { get; set; }
}

public sealed class SphereCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; }
}

public sealed class CapsuleCollider : Collider
{
    public Vector3 Center { get; set; }
    public float Radius { get; set; }
    public float Height { get; set; }
    public int Axis { get; set; }
}

public sealed class MeshCollider : Collider
{
    public Mesh? Mesh { get; set; }
}
