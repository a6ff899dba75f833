/*
 * Puts the given triangles into the scene as a mesh collider on a layer of its own, and owns the
 * mesh and the object that carries it.
 */
namespace Skeln.Map;

/// <summary>An invisible mesh of the map's mountains, used for camera collisions.</summary>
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

    /// <summary>
    /// The owner must call this to remove what the constructor created.
    /// </summary>
    public void OnDestroy()
    {
        mesh.Destroy();
        sceneObject.Destroy();
    }
}
