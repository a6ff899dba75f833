namespace Skeln.Map;

/// <summary>
/// A city with objects among its buildings that keep their size on the ground. Until only the main building is left, they are only hidden
/// while a building touches them.
/// </summary>
public sealed class CityWithResourceLODManager : CityLODManager
{
    readonly HashSet<IBuildingElement> touched = [];

    protected override void CheckCityCollision()
    {
        if (IsOpen || IsCollapsed)
        {
            base.CheckCityCollision();
            return;
        }

        touched.Clear();
        foreach (var element in mAllObjects)
            if (element is not IResourceNoLOD) ResolveOverlaps(element);

        foreach (var element in mAllObjects)
            if (element is IResourceNoLOD && !touched.Contains(element)) element.SetVisible(true);
    }

    protected override void OnTouched(IBuildingElement other) => touched.Add(other);

    protected override bool IsObjectHit(IBuildingElement a, IBuildingElement b)
    {
        if (a is not IBuilding building || b is not IResourceNoLOD spot) return base.IsObjectHit(a, b);

        return IsHit(building.colliderCenter, building.scaledColliderRadius, spot.colliderCenter, spot.scaledColliderRadius);
    }
}
