namespace Skeln.Map;

/// <summary>An invisible mesh of the map's mountains, which the camera runs into.</summary>
public sealed class MapCameraCollider
{
    readonly Mesh mesh;
    readonly SceneObject sceneObject;

    public MapCameraCollider(Vector3[] vertices, int[] triangles)
    {
        mesh = new("Map Camera Collider") { Vertices = vertices, Triangles = triangles };
        sceneObject = new("Map Camera Collider") { Layer = Layers.Number("camera_collider") };
        sceneObject.Add<MeshCollider>().Mesh = mesh;
    }

    public void OnDestroy()
    {
        mesh.Destroy();
        sceneObject.Destroy();
    }
}

public static class MapCameraClipPlaneUpdate
{
    /// <summary>
    /// Lets the cameras see as far as the ground at the upper edge of the picture. Without ground there, they keep their reach.
    /// </summary>
    public static void UpdateClipPlane(float farClipOffset)
    {
        if (MapCameraMgr.MapCamera is not { } cameras) return;

        float half = cameras.fieldOfView / 2;
        var upperEdge = Quaternion.FromEuler(new(cameras.transform.Euler.X - half, 0, 0));
        Ray ray = new(cameras.transform.Position, Vector3.Transform(Vector3.UnitZ, upperEdge));
        if (ray.Meets(new(Vector3.UnitY, 0), out float distance))
            cameras.farClipPlane = MathF.Cos(float.DegreesToRadians(half)) * (distance + farClipOffset);
    }
}
