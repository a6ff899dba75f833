/*
 * Tests the circles of buildings against the wall's tagged boxes, from which the cluster decides
 * whether wall or building is hidden. Before Init and after Uninit there are no boxes, so nothing
 * hits.
 */
namespace Skeln.Map;

/// <summary>The wall of a city. Its colliders determine which buildings touch it.</summary>
public sealed class CityWall : Component, IBuildingElement
{
    const string GroundTag = "wall_ground";
    const string ColliderTag = "wall_collider";

    public int hidePriority;

    BoxCollider[] colliders = [];

    public BuildingParts parts { get; } = new();
    public int GetPriority() => hidePriority;

    public void Init(BuildingLODManager city)
    {
        if (!parts.Init(this, city, SceneObject)) return;

        // Must follow parts.Init, which collects these renderers too. Once taken out, the ground
        // stays visible while the wall is hidden.
        foreach (var renderer in SceneObject.AllBelow<Renderer>())
        {
            if (renderer.SceneObject.Tag == GroundTag) parts.FilterRenderer(renderer);
        }

        colliders = Array.FindAll(SceneObject.AllBelow<BoxCollider>(), box => box.SceneObject.Tag == ColliderTag);
    }

    public void Uninit()
    {
        parts.Uninit(this);
        colliders = [];
    }

    public void SetVisible(bool visible) => parts.SetVisible(visible);

    public bool IsCollideWithCircle(Vector3 worldSpaceCenter, float worldSpaceRadius)
    {
        if (worldSpaceRadius == 0) return false;

        foreach (var box in colliders)
        {
            var place = box.Transform;
            // Undoes the box's position and rotation but not its scale, so the radius stays in
            // world units. The half size takes the scale instead: 4 at scale 2 gives 4.
            var center = Vector3.Transform(worldSpaceCenter - place.Position, Quaternion.Conjugate(place.Rotation));
            var half = box.Size * place.WorldScale / 2;
            if (Utils.IsRectCircleIntersected(-half.X, -half.Z, half.X, half.Z, center.X, center.Z, worldSpaceRadius))
                return true;
        }

        return false;
    }

    protected override void OnDestroy() => Uninit();
}
