namespace G4;

/// <summary>Positions of a troop's figures, depending on the number of soldiers and the level of detail.</summary>
public sealed class Formation : DataAsset
{
    /// <summary>Sorted by level of detail, starting with the lowest camera, and then by number of soldiers.</summary>
    public List<Slots> slots = [];

    /// <summary>Scale of the figures, by camera height. They get larger with it, to remain recognisable.</summary>
    public Curve unitScales = new(new CurveKey(0, 1));

    /// <summary>Returns the positions for this number of soldiers. If no set has enough, returns the last one of that level.</summary>
    public Slots FindSlots(int lod, int soldiers)
    {
        if (slots.Find(set => set.lod >= lod) is not { lod: var level }) return slots[^1];

        var sets = slots.FindAll(set => set.lod == level);
        return sets.Find(set => set.soldiers.Count >= soldiers) ?? sets[^1];
    }
}

/// <summary>A set of positions in units. X is to the right of the troop's centre, and Y in front of it.</summary>
public sealed class Slots
{
    /// <summary>The highest LOD number, which is the farthest view, for which this set is used.</summary>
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

/// <summary>Loads formations by name, and determines how many figures a troop has.</summary>
public static class FormationUtils
{
    static readonly Dictionary<string, Formation> formations = [];

    /// <summary>If the file doesn't exist, returns a formation without positions for soldiers, so that they are invisible.</summary>
    public static Formation GetFormationByName(string name)
    {
        if (formations.TryGetValue(name, out var existing)) return existing;

        string path = $"Assets/q5/Res/Map/Troop/Formation/{name}.asset";
        if (ResourceMgr.LoadResource<Formation>(path).Alive is { slots: [_, ..] } found)
            return formations[name] = found;

        D.Error("[EntityTroopBase] the Entity need a Formation!");
        return formations[name] = new Formation { slots = [new()] };
    }

    /// <summary>Returns the number of figures that represent this number of soldiers.</summary>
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
