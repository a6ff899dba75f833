namespace Skeln;

/// <summary>Where the groups of an army stand, and the units of each.</summary>
public sealed class FormationAsset : DataAsset
{
    /// <summary>The formation is found by this name, wherever its file lies.</summary>
    public string name = "";

    public List<SlotFormation> slotFormations = [];
}

/// <summary>A group's place in its formation, and the places of its units around that.</summary>
public sealed class SlotFormation
{
    public string name = "";
    public Vector3 position;
    public Vector3[] unitsPosition = [];

    public override string ToString() =>
        string.Join('\n', unitsPosition.Select(Describe).Prepend($"[Formation] {name} {Describe(position)}"));

    static string Describe(Vector3 place) => $"({place.X:0.0}, {place.Y:0.0}, {place.Z:0.0})";
}

/// <summary>The formations that stand in files of their own.</summary>
public static class FormationMgr
{
    static Dictionary<string, FormationAsset> formations = [];

    /// <summary>
    /// Replaces all earlier formations. Throws at a missing file and at a name that is taken; those read before that stay.
    /// </summary>
    public static void Init(IEnumerable<string> paths)
    {
        formations = [];
        foreach (string path in paths)
        {
            var formation = ResourceMgr.LoadResource<FormationAsset>(path).Alive ?? throw new FileNotFoundException(path);
            formations.Add(formation.name, formation);
        }
    }

    public static FormationAsset? GetFormation(string name) => formations.GetValueOrDefault(name);
}

/// <summary>Remembers in which formation its object's group stands.</summary>
public class FormationController : Component
{
    public FormationAsset? Formation { get; private set; }

    /// <param name="name">One that isn't known dissolves the formation.</param>
    public void SetFormation(string name)
    {
        var wanted = FormationMgr.GetFormation(name);
        if (Formation != null && Formation == wanted) return;

        Formation = wanted;
        BuildFormation();
    }

    /// <summary>Takes up the new formation. Whoever has units to move does so here.</summary>
    protected virtual void BuildFormation() { }
}

/// <summary>Makes a formation of what somebody has laid out under an object: groups, and below each its units.</summary>
public sealed class FormationBuilder : Component
{
    public FormationAsset GenerateFormation() => new()
    {
        name = SceneObject.Name,
        slotFormations =
        [
            .. SceneObject.Children.Select(slot => new SlotFormation
            {
                name = slot.Name,
                position = slot.Transform.LocalPosition,
                unitsPosition = [.. slot.Children.Select(unit => unit.Transform.LocalPosition)],
            }),
        ],
    };
}
