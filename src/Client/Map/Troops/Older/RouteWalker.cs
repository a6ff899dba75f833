using Skeln.Act;

namespace G4;

/// <summary>Moves along a route whose points have fixed times on the server's clock.</summary>
public sealed class RouteWalker : Component
{
    /// <summary>The actor to move, facing forward. If null, moves the object itself.</summary>
    public Actor? actor;

    IReadOnlyList<(Vector3 Place, long Time)> route = [];
    int passed;

    public bool IsMoving { get; private set; }

    /// <param name="times">In milliseconds, one per point. There must be at least two.</param>
    public void Move(IEnumerable<Vector3> points, IEnumerable<long> times)
    {
        route = [.. points.Zip(times)];
        passed = 0;
        IsMoving = route.Count > 1;
        if (IsMoving) OnUpdate();
    }

    public void Stop() => IsMoving = false;

    protected override void OnUpdate()
    {
        if (!IsMoving) return;

        long now = GameTime.Time;
        while (passed < route.Count - 2 && now >= route[passed + 1].Time) passed++;

        var (from, to) = (route[passed], route[passed + 1]);
        float share = Math.Clamp((now - from.Time) / (float)Math.Max(1, to.Time - from.Time), 0, 1);
        Place(Vector3.Lerp(from.Place, to.Place, share), to.Place - from.Place);
        IsMoving = now < to.Time;
    }

    void Place(Vector3 place, Vector3 direction)
    {
        if (actor == null)
        {
            Transform.Position = place;
            return;
        }

        actor.Position = place;
        actor.SetDirection(direction);
    }
}
