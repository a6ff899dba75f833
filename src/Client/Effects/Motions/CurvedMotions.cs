namespace Game.Effect;

/// <summary>Starts at an upward angle and levels out as it nears the target.</summary>
public sealed class TSEffectCurveMove(TSEffect1 effect) : TSEffectBaseMove(effect)
{
    /// <summary>In degrees. At a pitch of 90, the flight would no longer get closer to its target.</summary>
    const float MaxPitch = 80;

    float totalDistance;

    protected override void Begin()
    {
        totalDistance = Vector3.Distance(startPos, targetPos);
        if (totalDistance > 0) Aim(totalDistance);
    }

    protected override void Step()
    {
        float rest = Vector3.Distance(currPos, targetPos);
        if (rest <= Stride)
        {
            Fly(tran, targetPos);
        }
        else
        {
            Aim(rest);
            tran.Position += tran.Forward * Stride;
        }

        if (HasArrived(currPos)) Arrive();
    }

    void Aim(float rest)
    {
        float limit = Math.Min(Effect.LimitAngleClamp, MaxPitch);
        tran.LookAt(targetPos);

        float pitch = Math.Min(1, rest / totalDistance) * Effect.StartAngle;
        tran.Rotation *= Quaternion.FromEuler(new(-Math.Clamp(pitch, -limit, limit), 0, 0));
    }
}

/// <summary>An arc above the line from the start to the target's current position. The flight time is fixed at the start.</summary>
public abstract class TSEffectArchMove(TSEffect1 effect) : TSEffectBaseMove(effect)
{
    float elapsed, totalTime;

    protected virtual float MinTime => 0;

    /// <summary>The height above the straight line, at a fraction of the way.</summary>
    protected abstract float HeightAt(float share);

    protected override void Begin()
    {
        elapsed = 0;
        totalTime = Math.Max(Vector3.Distance(startPos, targetPos) / Effect.FlySpeed, MinTime);
        if (totalTime > 0) tran.LookAt(PointAt(.05f));
    }

    protected override void Step()
    {
        if (elapsed >= totalTime || HasArrived(currPos))
        {
            Arrive();
            return;
        }

        elapsed += Clock.Delta;
        Fly(tran, PointAt(Math.Min(elapsed / totalTime, 1)));
    }

    Vector3 PointAt(float share) => startPos + (targetPos - startPos) * share + Vector3.UnitY * HeightAt(share);
}

/// <summary>A parabola with the same height at any distance.</summary>
public sealed class TSEffectFixHeightCurveMove(TSEffect1 effect) : TSEffectArchMove(effect)
{
    protected override float HeightAt(float share) => 4 * Math.Abs(Effect.FixHeightCurve_Height) * share * (1 - share);
}

/// <summary>An arc whose height follows the animation curve of the effect.</summary>
public sealed class TSEffectAnimationCurveMove(TSEffect1 effect) : TSEffectArchMove(effect)
{
    protected override float MinTime => 2;

    protected override float HeightAt(float share) => (Effect.animationCurve?.At(share) ?? 0) * Effect.maxCurveHeight;
}

/// <summary>Moves each part along a Bézier curve, with its own control points or random ones. Short flights are straight.</summary>
public sealed class TSEffectBezierMove(TSEffect1 effect) : TSEffectPartsMove(effect)
{
    Vector3[][] curves = [];
    float elapsed, totalTime;

    /// <summary>Returns the point at a fraction of a Bézier curve with any number of control points.</summary>
    public static Vector3 OnBezier(ReadOnlySpan<Vector3> points, float share)
    {
        Span<Vector3> left = stackalloc Vector3[points.Length];
        points.CopyTo(left);
        for (int count = left.Length - 1; count > 0; count--)
            for (int i = 0; i < count; i++) left[i] += (left[i + 1] - left[i]) * share;
        return left.IsEmpty ? default : left[0];
    }

    protected override void Begin()
    {
        base.Begin();
        if (Vector2.Distance(startPos.XZ, targetPos.XZ) < Effect.BezierMinDis)
        {
            curves = [];
            return;
        }

        curves = Effect.MTList.Count > 0
            ? [.. Effect.MTList.Select(part => CurveThrough(part.points))]
            : [CurveThrough(Effect.PointsList.Select(RandomPoint))];
        elapsed = 0;
        totalTime = Vector3.Distance(startPos, curves[0][^1]) / Effect.FlySpeed;
    }

    protected override void Step()
    {
        if (curves.Length == 0)
        {
            Home(Parts[0]);
            return;
        }

        elapsed += Clock.Delta;
        for (int i = 0; i < Parts.Count; i++)
        {
            var part = Parts[i];
            var curve = curves[i];
            if (IsAtEnd(part.Position))
            {
                Arrive(i);
                return;
            }

            if (!Effect.IsOnlyCheckDis) curve[^1] = targetPos;
            Fly(part, OnBezier(curve, elapsed / totalTime));
        }
    }

    bool IsAtEnd(Vector3 place)
    {
        if (elapsed >= totalTime) return true;
        return Effect.IsOnlyCheckDis ? Touches(place) : HasArrived(place);
    }

    Vector3[] CurveThrough(IEnumerable<Vector3> points)
    {
        var delta = targetPos - startPos;
        var turn = delta == default ? Quaternion.Identity : Quaternion.Facing(delta);
        float scale = Effect.BezierStandardDistance > 0 ? delta.Length() / Effect.BezierStandardDistance : 1;
        var curve = points.Select(point => startPos + Vector3.Transform(point, turn) * scale).Prepend(startPos);
        return Effect.IsOnlyCheckDis ? [.. curve] : [.. curve, targetPos];
    }

    Vector3 RandomPoint(TSEffect1.PointRangeInfo range)
    {
        var min = range.min;
        var max = range.max;
        float along;
        if (targetTran == null)
        {
            along = Dice.Between(min.Z, max.Z);
        }
        else
        {
            float share = Dice.Between(Math.Clamp(min.Z, 0, 1), Math.Clamp(max.Z, 0, 1));
            along = share * Vector3.Distance(startPos, targetPos);
        }

        return new(Dice.Between(min.X, max.X), Dice.Between(min.Y, max.Y), along);
    }
}
