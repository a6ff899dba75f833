namespace G4;

/// <summary>The figures of a troop: its hero before up to four soldiers. They stand around the place of the troop and look where it goes.</summary>
public sealed class Troop
{
    const float SoldierSize = 1.36f, HeroSize = 1.56f, GiantSize = 3.2f;

    /// <summary>To the right and ahead, from the middle of the troop.</summary>
    static readonly Vector3 heroPlace = new(.4f, 0, -.1f);

    static readonly Vector3[] soldierPlaces = [new(-1.5f, 0, .4f), new(-1.7f, 0, -.7f), new(-.6f, 0, .6f), new(-.7f, 0, -.6f)];

    /// <summary>The pictures of each kind of soldier.</summary>
    static readonly Dictionary<int, string> kinds = new() { [1] = "archer", [2] = "fire", [3] = "surgeon", [4] = "shield" };

    readonly List<(MapFigure Figure, Vector3 Place)> figures = [];
    bool looksLeft;

    /// <param name="cloth">The name of the material that dyes the soldiers.</param>
    public Troop(SceneObject root, int heroId, IReadOnlyList<TroopSoldier> soldiers, string cloth)
    {
        var dye = ResourceMgr.LoadMaterial($"Assets/q5/Res/Map/Troop/{cloth}.mat");
        foreach (var (index, name) in PicturesOf(soldiers).Index()) Add(root, name, dye, SoldierSize, soldierPlaces[index]);
        if (CH<CR8Hero>.I(heroId) is { } hero) Add(root, hero.BattleIcon.Split('/')[^1], null, HeroSize, heroPlace);
    }

    /// <summary>Somebody who needs no company.</summary>
    /// <param name="giant">The name of the pictures.</param>
    public Troop(SceneObject root, string giant) => Add(root, giant, null, GiantSize, default);

    public void Play(FigureAction action, Vector3 direction)
    {
        if (direction.X != 0) looksLeft = direction.X < 0;
        foreach (var (figure, place) in figures)
        {
            figure.Transform.LocalPosition = looksLeft ? place with { X = -place.X } : place;
            figure.Play(action, direction);
        }
    }

    /// <summary>The largest groups first, and those more than once while there is room.</summary>
    static IEnumerable<string> PicturesOf(IReadOnlyList<TroopSoldier> soldiers)
    {
        var groups = soldiers.Where(group => group.curNum > 0).OrderByDescending(group => group.curNum).ToArray();
        for (int i = 0; i < soldierPlaces.Length && groups.Length > 0; i++)
        {
            int id = groups[i % groups.Length].cfgID, tier = Math.Clamp((id % 10000 + 4) / 5, 1, 3);
            yield return $"{kinds.GetValueOrDefault(id / 10000, "archer")}{tier}";
        }
    }

    void Add(SceneObject root, string name, Material? cloth, float size, Vector3 place)
    {
        var figure = ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Troop/Figure.template")!;
        figure.SetParent(root, keepPlace: false);
        var walker = figure.Get<MapFigure>();
        walker.Dress(name, cloth, size);
        figures.Add((walker, place));
    }
}
