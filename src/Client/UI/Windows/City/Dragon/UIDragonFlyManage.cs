namespace UI;

/// <summary>Flies the player's dragon from point to point, either once or in an endless loop.</summary>
public sealed class UIDragonFlyManage : Component
{
    /// <summary>The node that moves, with the dragon in it. It is a sibling of the points.</summary>
    public Transform dragonTr;

    public List<DragonFlyPoint> flyPoints = [];

    /// <summary>Whether the flight starts as soon as the dragon is visible.</summary>
    public bool AutoPlayAni;

    /// <summary>Whether the flight continues from the last point to the first, endlessly.</summary>
    public bool loop;

    DragonFigure dragon = null!;
    Tween? tweenSeq, scaleTween;

    /// <param name="onEnd">Called after the stay at the last point or, in a loop, whenever the first point is reached again.</param>
    public void StartFly(Action? onEnd = null)
    {
        dragon.Refresh();
        tweenSeq?.Kill();
        if (flyPoints is not [var first, ..])
        {
            onEnd?.Invoke();
            return;
        }

        dragonTr.LocalPosition = first.Transform.LocalPosition;
        Rest();
        tweenSeq = Tween.Chain([.. Steps(onEnd)]).Repeat(loop ? -1 : 1);
    }

    protected override void OnCreate() => dragon = new(dragonTr.SceneObject);

    protected override void OnEnable()
    {
        EventMgr.RegisterEvent(TEventType.DragonDataRefresh, dragon.Refresh, this);
        EventMgr.RegisterEvent(TEventType.DragonTechUp, dragon.Refresh, this);
        dragon.Refresh();
        if (AutoPlayAni) StartFly();
    }

    protected override void OnDisable()
    {
        EventMgr.UnregisterEvent(this);
        tweenSeq?.Kill();
        scaleTween?.Kill();
    }

    IEnumerable<Tween> Steps(Action? onEnd)
    {
        foreach (var (i, here) in flyPoints.Index())
        {
            if (i == flyPoints.Count - 1 && !loop)
            {
                yield return Tween.Pause(0).OnEnd(Rest);
                yield return Tween.Pause(here.Stay);
                continue;
            }

            if (here.stayRandom.Y > 0) yield return Tween.Pause(0).OnEnd(dragon.Rest);

            var next = flyPoints[(i + 1) % flyPoints.Count];
            float seconds = here.TravelTime;
            yield return Tween.Pause(here.Stay).OnEnd(() => StartLeg(here, next, seconds));
            yield return Tween.MoveLocal(dragonTr, next.Transform.LocalPosition, seconds).Ease(here.easePath);
        }

        yield return Tween.Pause(0).OnEnd(() => onEnd?.Invoke());
    }

    void StartLeg(DragonFlyPoint here, DragonFlyPoint next, float seconds)
    {
        bool isWestward = next.Transform.LocalPosition.X < here.Transform.LocalPosition.X;
        dragon.Fly();
        Face(isWestward, here.scale);
        scaleTween = Tween.Scale(dragonTr, Size(isWestward, next.scale), seconds);
    }

    void Rest()
    {
        dragon.Rest();
        Face(isWestward: false, flyPoints[0].scale);
    }

    void Face(bool isWestward, float scale)
    {
        scaleTween?.Kill();
        dragonTr.LocalScale = Size(isWestward, scale);
    }

    // The dragon's pictures face east.
    static Vector3 Size(bool isWestward, float scale) => new(isWestward ? -scale : scale, scale, 1);
}

/// <summary>A point on the dragon's route.</summary>
public sealed class DragonFlyPoint : Component
{
    /// <summary>Minimum and maximum stay at this point, in seconds.</summary>
    public Vector2 stayRandom;

    /// <summary>Minimum and maximum duration of the flight to the next point, in seconds.</summary>
    public Vector2 nextPointRandomTime;

    /// <summary>Easing of the flight to the next point.</summary>
    public Ease easePath = Ease.Linear;

    /// <summary>Scale of the dragon at this point.</summary>
    public float scale = 1;

    public float Stay => Dice.Between(stayRandom.X, stayRandom.Y);

    public float TravelTime => Dice.Between(nextPointRandomTime.X, nextPointRandomTime.Y);
}
