using System.Numerics;

namespace Platform;

public class Transform : Component
{
    public Vector3 Position { get; set; }
    public Vector3 LocalPosition { get; set; }
    public Vector3 Euler { get; set; }
    public Vector3 LocalEuler { get; set; }
    public Vector3 LocalScale { get; set; }
    public Quaternion Rotation { get; set; }
    public Quaternion LocalRotation { get; set; }
    public Vector3 Forward => default;
    public Vector3 Right => default;
    public Vector3 Up => default;
    public Vector3 WorldScale => default;
    public Matrix4x4 LocalToWorld => default;
    /// <summary>Position zero, no rotation, scale one.</summary>
    public void ResetLocal() { }
    public void LookAt(Vector3 point) { }
    /// <summary>Along the own axes.</summary>
    public void Move(Vector3 step) { }
    public Vector3 ToWorld(Vector3 localPoint) => default;
    public Vector3 ToLocal(Vector3 worldPoint) => default;
}
