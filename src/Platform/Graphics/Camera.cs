using System.Numerics;

namespace Platform;

public sealed class Camera : Component
{
    /// <summary>The enabled one tagged "MainCamera".</summary>
    public static Camera? Main => default;
    public float Depth { get; set; }
    public float FieldOfView { get; set; }
    public float Near { get; set; }
    public float Far { get; set; }
    public float HalfHeight { get; set; }
    public float Aspect { get; set; }
    public bool Orthographic { get; set; }
    public Vector2 PixelSize => default;
    /// <summary>The layers it draws.</summary>
    public int Mask { get; set; }
    public CameraClear Clear { get; set; }
    public Color Background { get; set; }
    public RenderTexture? Target { get; set; }
    /// <summary>Once, now, even when disabled.</summary>
    public void Render() { }
    public Ray RayAt(Vector2 screenPoint) => default;
    /// <summary>Z = distance from the camera.</summary>
    public Vector3 ScreenToWorld(Vector3 screenPoint) => default;
    public Vector3 WorldToScreen(Vector3 worldPoint) => default;
    /// <summary>0..1 across the picture.</summary>
    public Vector3 WorldToView(Vector3 worldPoint) => default;
    public Vector3 ViewToWorld(Vector3 viewPoint) => default;
    /// <summary>Before it draws; (finished image, where the changed one goes)</summary>
    public Action? Rendering { get; set; }
    public Action<RenderTexture, RenderTexture>? Rendered { get; set; }
}

public enum CameraClear { Color, Depth, Nothing }
