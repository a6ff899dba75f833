namespace Platform;

// The properties that a tween can change.
public partial class Tween
{
    public static Tween Move(Transform target, Vector3 to, float seconds) =>
        Change(target, seconds, () => target.Position, to, place => target.Position = place);

    public static Tween MoveLocal(Transform target, Vector3 to, float seconds) =>
        Change(target, seconds, () => target.LocalPosition, to, place => target.LocalPosition = place);

    public static Tween MoveAnchored(RectTransform target, Vector2 to, float seconds) =>
        Change(target, seconds, () => new(target.AnchoredPosition, 0), new(to, 0), place => target.AnchoredPosition = place.XY);

    public static Tween Scale(Transform target, Vector3 to, float seconds) =>
        Change(target, seconds, () => target.LocalScale, to, scale => target.LocalScale = scale);

    /// <summary>
    /// Rotates to these local angles the short way round. Axes with an angle of at least 360° in either direction turn all the way.
    /// </summary>
    public static Tween Turn(Transform target, Vector3 toEuler, float seconds) => new(target, seconds, () =>
    {
        var from = target.LocalEuler;
        var delta = toEuler - from;
        for (int axis = 0; axis < 3; axis++)
            if (Math.Abs(toEuler[axis]) < 360) delta[axis] = MathF.IEEERemainder(delta[axis], 360);
        return share => target.LocalEuler = from + delta * share;
    });

    /// <summary>Moves the target along straight lines through these points in world space. The ease applies to the whole path.</summary>
    public static Tween Path(Transform target, ReadOnlySpan<Vector3> points, float seconds)
    {
        Vector3[] path = [default, .. points];
        return new(target, seconds, () =>
        {
            path[0] = target.Position;
            float length = path.Zip(path.Skip(1), Vector3.Distance).Sum();
            return share => target.Position = share >= 1 ? path[^1] : PointAlong(path, share * length);
        });
    }

    /// <summary>Shakes the target <paramref name="times"/> times per second, ever more weakly, and ends at its original position.</summary>
    public static Tween Shake(Transform target, float seconds = .3f, float strength = .5f, int times = 50)
    {
        int jerks = Math.Max(2, (int)(times * seconds));
        return new Tween(target, seconds, Begin).Ease(Platform.Ease.Linear);

        Action<float> Begin()
        {
            var home = target.LocalPosition;
            return share =>
            {
                int jerk = (int)(share * jerks);
                var aside = Vector3.Lerp(ShakeOffset(jerk), ShakeOffset(jerk + 1), share * jerks - jerk);
                target.LocalPosition = home + aside * strength * (1 - share);
            };
        }
    }

    /// <summary>Changes the alpha of a CanvasGroup, or of the colour of a Graphic or SpriteRenderer.</summary>
    public static Tween Fade(Component target, float alpha, float seconds) => target switch
    {
        CanvasGroup group => Change(target, seconds, () => group.Alpha, alpha, value => group.Alpha = value),
        Graphic graphic => Change(target, seconds, () => graphic.Color.A, alpha, value => graphic.Color = graphic.Color with { A = value }),
        SpriteRenderer sprite =>
            Change(target, seconds, () => sprite.Color.A, alpha, value => sprite.Color = sprite.Color with { A = value }),
        _ => throw new ArgumentException($"A {target.GetType().Name} can't fade.", nameof(target)),
    };

    /// <summary>Calls <paramref name="step"/> with the eased progress. Some eases exceed 0 and 1 on the way.</summary>
    public static Tween Run(EngineObject target, float seconds, Action<float> step) => new(target, seconds, () => step);

    static Tween Change(EngineObject target, float seconds, Func<Vector3> read, Vector3 to, Action<Vector3> write)
    {
        return new(target, seconds, Begin);

        Action<float> Begin()
        {
            var from = read();
            return share => write(Vector3.Lerp(from, to, share));
        }
    }

    static Tween Change(EngineObject target, float seconds, Func<float> read, float to, Action<float> write) =>
        Change(target, seconds, () => new Vector3(read()), new Vector3(to), value => write(value.X));

    static Vector3 PointAlong(Vector3[] path, float distance)
    {
        for (int i = 1; i < path.Length; i++)
        {
            float leg = Vector3.Distance(path[i - 1], path[i]);
            if (leg > 0 && distance <= leg) return Vector3.Lerp(path[i - 1], path[i], distance / leg);
            distance -= leg;
        }

        return path[^1];
    }

    // Steps of the golden angle look random without drawing on the game's random numbers.
    static Vector3 ShakeOffset(int number) => number == 0 ? default : new(MathF.Cos(number * 2.4f), MathF.Sin(number * 2.4f), 0);
}
