/*
 * Holds one list of objects and one dirty flag per level. Adding an object, or removing one that
 * was present, marks the level dirty, and the flag stays set until SetLODDirty clears it. Most
 * calls tolerate an unknown level, but AddObject indexes directly, so its level must exist.
 */
namespace Skeln.Map;

/// <summary>A cell with a separate list of objects for each level.</summary>
public sealed class ComplexGrid
{
    readonly List<GridLODData> objectsOfEachLOD = [];

    public ComplexGrid(int lodCount) => SetLODCount(lodCount);

    public void AddObject(ComplexGridModelData added, int lod)
    {
        objectsOfEachLOD[lod].objects.Add(added);
        SetLODDirty(lod, true);
    }

    public void RemoveObject(ComplexGridModelData model, int lod)
    {
        if (GetLODObjects(lod)?.Remove(model) == true) SetLODDirty(lod, true);
    }

    public List<ComplexGridModelData>? GetLODObjects(int lod) => Has(lod) ? objectsOfEachLOD[lod].objects : null;
    public bool IsLODDirty(int lod) => Has(lod) && objectsOfEachLOD[lod].dirty;

    public void SetLODDirty(int lod, bool dirty)
    {
        if (Has(lod)) objectsOfEachLOD[lod].dirty = dirty;
    }

    public void SetLODCount(int count)
    {
        while (objectsOfEachLOD.Count < count) objectsOfEachLOD.Add(new());
        // Removes nothing after growth, since the length then equals count. Going from 4 levels to
        // 2 drops levels 2 and 3 with their lists.
        objectsOfEachLOD.RemoveRange(count, objectsOfEachLOD.Count - count);
    }

    /// <summary>
    /// The cast turns -1 into 4294967295, so one comparison rejects negative levels too.
    /// </summary>
    bool Has(int lod) => (uint)lod < objectsOfEachLOD.Count;

    sealed class GridLODData
    {
        public readonly List<ComplexGridModelData> objects = [];
        public bool dirty;
    }
}
