namespace Skeln.Map;

/// <summary>A group of objects. If they are combined, only the leader is shown at the group's level of detail.</summary>
public sealed class ModelLODGroup(int id, int lod, bool combineModels, int leaderObjectID) : BaseObject(id, ObjectFlag.kAddToObjectList)
{
    public int lod { get; set; } = lod;
    public bool combineModels { get; set; } = combineModels;
    public int leaderObjectID { get; set; } = leaderObjectID;

    public override void OnDestroy() { }
}
