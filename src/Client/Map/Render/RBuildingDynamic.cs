using G4;
using Skeln.Map;

namespace Render;

/// <summary>Somebody who lives in the player's own city and is seen from near, in the yard before the castle.</summary>
public sealed class RBuildingDyMonkeyNPC
{
    const float Size = .62f;

    static readonly string[] people = ["herbwife", "drover", "saltmaker"];

    readonly SceneObject figure;

    /// <param name="number">Which of them it is.</param>
    public RBuildingDyMonkeyNPC(EntityCity city, int number)
    {
        figure = ResourceMgr.LoadSceneObject("Assets/q5/Res/Map/Troop/Figure.template")!;
        figure.Name = $"DyMonkeyNPC_{number}";
        figure.SetParent(city.Root.ActorNode, keepPlace: false);
        figure.Child("Shadow").Transform.LocalScale = new(Size * .7f);
        figure.Get<MapFigure>().Dress(people[number % people.Length], cloth: null, Size);
        figure.Add<MonkeyNPCController>();
    }

    /// <summary>How many a city has.</summary>
    public static int Count => people.Length;

    /// <summary>Hidden, he stays where he is, and later goes on from there.</summary>
    public void OnCityScaleChange(bool up) => figure.Alive?.Active = !up;

    public void Destroy() => figure.Alive?.Destroy();
}

/// <summary>Stands about for some seconds, then strolls to another place of the yard.</summary>
public sealed class MonkeyNPCController : Component
{
    const int LongestIdle = 6;
    const float Speed = .8f;

    /// <summary>The way through the yard before the castle. Its places are seen from the middle of the city.</summary>
    static readonly Vector3[] way =
    [
        new(-2.7f, 0, -.5f), new(-2.2f, 0, -1.2f), new(-1.3f, 0, -1.8f), new(0, 0, -2.1f), new(1.3f, 0, -1.8f), new(2.2f, 0, -1.2f),
        new(2.7f, 0, -.5f),
    ];

    MapFigure figure = null!;

    /// <summary>The last place on the <see cref="way"/> that was reached, by its number.</summary>
    int reached;

    /// <summary>The place on the <see cref="way"/> where the stroll ends, by its number.</summary>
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
        idleTime = Dice.Between(1, LongestIdle + 1);
        figure.Play(FigureAction.Stand, -Vector3.UnitZ);
    }
}
