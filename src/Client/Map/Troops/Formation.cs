namespace G4;

/// <summary>Where the figures of a troop stand, by how many soldiers there are and from how high it is seen.</summary>
public sealed class Formation : DataAsset
{
    /// <summary>The nearest levels of the map first, and of one level those for few soldiers.</summary>
    public List<Slots> slots = [];

    /// <summary>How large the figures are at each height of the camera. They grow with it, or they would be too small to be seen.</summary>
    public Curve unitScales = new(new CurveKey(0, 1));

    /// <summary>The places for that many soldiers. If no set of that level has enough, its last one counts.</summary>
    public Slots FindSlots(int lod, int soldiers)
    {
        if (slots.Find(set => set.lod >= lod) is not { lod: var level }) return slots[^1];

        var sets = slots.FindAll(set => set.lod == level);
        return sets.Find(set => set.soldiers.Count >= soldiers) ?? sets[^1];
    }
}

/// <summary>Places to the right of the troop's middle and ahead of it, in units.</summary>
public sealed class Slots
{
    /// <summary>The last level of the map at which they stand like that.</summary>
    public int lod = int.MaxValue;

    public Vector2 hero, dragon;
    public List<Vector2> soldiers = [];
}

public enum FormationType
{
    None,
    PlayerTroopSolo, PlayerTroopSoloBattle,
    RallyTroop, RallyTroopBattle,
    NpcTroop, NpcTroopBattle, NpcTroopBoss,
}

/// <summary>Finds formations by their names, and how many figures a troop shows.</summary>
public static class FormationUtils
{
    static readonly Dictionary<string, Formation> formations = [];

    /// <summary>A formation without a file has no places for soldiers, so they aren't seen.</summary>
    public static Formation GetFormationByName(string name)
    {
        if (formations.TryGetValue(name, out var known)) return known;

        string path = $"Assets/q5/Res/Map/Troop/Formation/{name}.asset";
        if (ResourceMgr.LoadResource<Formation>(path).Alive is { slots: [_, ..] } found)
            return formations[name] = found;

        D.Error("[EntityTroopBase] the Entity need a Formation!");
        return formations[name] = new Formation { slots = [new()] };
    }

    /// <summary>How many figures stand for that many soldiers.</summary>
    public static int GetDisplayCount(FormationType type, int soldiers)
    {
        CTroopFormation? last = null;
        foreach (var row in CH<CTroopFormation>.RawList())
        {
            if (row.TroopType != (int)type) continue;

            last = row;
            if (soldiers >= row.MinUnits && soldiers <= row.MaxUnits) break;
        }

        return last?.NumInLod0 ?? 0;
    }
}
