using G4;
using Skeln.Map;

namespace Render;

/// <summary>An inhabitant of the player's own city, visible from close up in the yard in front of the castle.</summary>
public sealed class RBuildingDyMonkeyNPC
{
    const float Size = .62f;

    static readonly string[] people = ["herbwife", "drover", "saltmaker"];

    readonly SceneObject figure;

    /// <param name="number">The index among the inhabitants.</param>
    public RBuildingDyMonkeyNPC(EntityCity city, int number)
    {
        figure = ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Troop/Figure.template")!;
        figure.Name = $"DyMonkeyNPC_{number}";
        figure.SetParent(city.Root.ActorNode, keepPlace: false);
        figure.Child("Shadow").Transform.LocalScale = new(Size * .7f);
        figure.Get<MapFigure>().SetAppearance(people[number % people.Length], material: null, Size);
        figure.Add<MonkeyNPCController>();
    }

    /// <summary>The number of inhabitants of a city.</summary>
    public static int Count => people.Length;

    /// <summary>While hidden, the inhabitant stays in place, and later continues from there.</summary>
    public void OnCityScaleChange(bool up) => figure.Alive?.Active = !up;

    public void Destroy() => figure.Alive?.Destroy();
}

/// <summary>Stands around for a few seconds, then walks to another place in the yard.</summary>
public sealed class MonkeyNPCController : Component
{
    const int MaxIdleTime = 6;
    const float Speed = .8f;

    /// <summary>The path through the yard in front of the castle, relative to the centre of the city.</summary>
    static readonly Vector3[] way =
    [
        new(-2.7f, 0, -.5f), new(-2.2f, 0, -1.2f), new(-1.3f, 0, -1.8f), new(0, 0, -2.1f), new(1.3f, 0, -1.8f), new(2.2f, 0, -1.2f),
        new(2.7f, 0, -.5f),
    ];

    MapFigure figure = null!;

    /// <summary>The index of the last point on the <see cref="way"/> that was reached.</summary>
    int reached;

    /// <summary>The index of the point on the <see cref="way"/> where the walk ends.</summary>
    int target;

    float idleTime;

    protected override void OnStart()
    {
        figure = SceneObject.Get<MapFigure>();
        reached = Dice.Between(0, way.Length);
        Transform.LocalPosition = way[reached];
        Rest();
    }

    protected override void OnUpdate()
    {
        if (idleTime > 0)
        {
            idleTime -= Clock.Delta;
            return;
        }

        int next = reached + Math.Sign(target - reached);
        var place = Utils.MoveTowards(Transform.LocalPosition, way[next], Speed * Clock.Delta);
        Transform.LocalPosition = place;
        if (place != way[next])
        {
            figure.Play(FigureAction.Move, way[next] - place);
            return;
        }

        reached = next;
        if (reached == target) Rest();
    }

    void Rest()
    {
        target = (reached + Dice.Between(1, way.Length)) % way.Length;
        idleTime = Dice.Between(1, MaxIdleTime + 1);
        figure.Play(FigureAction.Stand, -Vector3.UnitZ);
    }
}
