using Skeln.Act;

namespace G4;

/// <summary>Goes along a route whose points are reached at set times of the server's clock.</summary>
public sealed class RouteWalker : Component
{
    /// <summary>Who goes, and looks ahead. Without one, the object itself goes.</summary>
    public Actor? actor;

    IReadOnlyList<(Vector3 Place, long Time)> route = [];
    int passed;

    public bool IsMoving { get; private set; }

    /// <param name="times">In milliseconds, one for each point. It takes two to make a way.</param>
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
