namespace Skeln;

/// <summary>Positions of an army's groups, and of the units in each group.</summary>
public sealed class FormationAsset : DataAsset
{
    /// <summary>Identifies the formation, regardless of its file's path.</summary>
    public string name = "";

    public List<SlotFormation> slotFormations = [];
}

/// <summary>Position of a group, and of its units relative to it.</summary>
public sealed class SlotFormation
{
    public string name = "";
    public Vector3 position;
    public Vector3[] unitsPosition = [];

    public override string ToString() =>
        string.Join('\n', unitsPosition.Select(Describe).Prepend($"[Formation] {name} {Describe(position)}"));

    static string Describe(Vector3 place) => $"({place.X:0.0}, {place.Y:0.0}, {place.Z:0.0})";
}

/// <summary>Loads formations from files.</summary>
public static class FormationMgr
{
    static Dictionary<string, FormationAsset> formations = [];

    /// <summary>
    /// Replaces all formations. Throws an exception if a file is missing or a name is used twice; then only the formations before it are
    /// available.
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

/// <summary>Stores the formation of an army.</summary>
public class FormationController : Component
{
    public FormationAsset? Formation { get; private set; }

    /// <param name="name">An unknown name removes the formation.</param>
    public void SetFormation(string name)
    {
        var newFormation = FormationMgr.GetFormation(name);
        if (Formation != null && Formation == newFormation) return;

        Formation = newFormation;
        BuildFormation();
    }

    /// <summary>Subclasses can move their units here.</summary>
    protected virtual void BuildFormation() { }
}

/// <summary>Creates a formation from child objects. These are the groups, and their children are the units.</summary>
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
