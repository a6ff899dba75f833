namespace Platform;

/// <summary>How scrolled content moves while nobody holds it: as the wheel wants, thrown by a drag, and back from beyond an end.</summary>
sealed class ScrollMotion
{
    /// <summary>How fast the content follows the wheel. Higher is faster, as with the next two.</summary>
    const float WheelRate = 18;

    /// <summary>How fast it springs back from beyond its end.</summary>
    const float SpringRate = 18;

    /// <summary>How fast it takes over the speed of a drag.</summary>
    const float ThrowRate = 33;

    /// <summary>How soon thrown content slows down. Higher is sooner.</summary>
    const float Friction = 2;

    /// <summary>The speed at which thrown content stops, in units a second.</summary>
    const float Standstill = 8;

    /// <summary>How far the wheel and the keys have yet to move the content.</summary>
    Vector2 wheelLeft;

    Vector2 velocity;

    /// <summary>In units a second.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    public void Stop()
    {
        velocity = default;
        StopWheel();
    }

    public void StopWheel() => wheelLeft = default;

    /// <summary>Spreads the way over the next frames.</summary>
    public void Wheel(Vector2 way)
    {
        velocity = default;
        wheelLeft += way;
    }

    /// <summary>Takes over the speed of a drag that has moved the content so far in this frame.</summary>
    public void FollowDrag(Vector2 way, float seconds) =>
        velocity = Vector2.Lerp(way / seconds, velocity, MathF.Exp(-ThrowRate * seconds));

    /// <summary>How far the content moves in this frame.</summary>
    /// <param name="elastic">Whether it may fly past its ends, from where it springs back.</param>
    /// <param name="inertia">Whether it flies at all.</param>
    public Vector2 Step(float seconds, ScrollEnds ends, bool elastic, bool inertia)
    {
        var step = WheelStep(seconds, ends);
        var back = elastic ? ends.WayBack(step) : default;
        step.X += back.X != 0 ? Spring(Axis.X, back.X, seconds) : Fly(Axis.X, seconds, inertia);
        step.Y += back.Y != 0 ? Spring(Axis.Y, back.Y, seconds) : Fly(Axis.Y, seconds, inertia);
        return elastic ? step : StopAtEnds(step, ends);
    }

    /// <summary>The wheel moves nothing past an end.</summary>
    Vector2 WheelStep(float seconds, ScrollEnds ends)
    {
        if (wheelLeft == default) return default;

        var step = wheelLeft.Length() < 1 ? wheelLeft : wheelLeft * (1 - MathF.Exp(-WheelRate * seconds));
        wheelLeft -= step;
        return step + ends.WayBack(step);
    }

    float Fly(int axis, float seconds, bool inertia)
    {
        float speed = inertia && Math.Abs(velocity[axis]) > Standstill ? velocity[axis] : 0;
        float slowed = speed * MathF.Exp(-Friction * seconds);
        velocity[axis] = slowed;
        return (speed - slowed) / Friction;
    }

    // Critically damped: back as fast as it can be without swinging over.
    float Spring(int axis, float back, float seconds)
    {
        float push = velocity[axis] - SpringRate * back;
        float fade = MathF.Exp(-SpringRate * seconds);
        float left = (push * seconds - back) * fade;
        float speed = (velocity[axis] - SpringRate * push * seconds) * fade;
        bool isThere = Math.Abs(left) < .5f && Math.Abs(speed) < 30;
        velocity[axis] = isThere ? 0 : speed;
        return isThere ? back : back + left;
    }

    Vector2 StopAtEnds(Vector2 step, ScrollEnds ends)
    {
        var back = ends.WayBack(step);
        if (back.X != 0) velocity.X = 0;
        if (back.Y != 0) velocity.Y = 0;
        return step + back;
    }
}

/// <summary>How far the content can still move each way.</summary>
/// <param name="Least">The way to one end: zero or less on each axis, unless the content is beyond it.</param>
/// <param name="Most">The way to the other end: zero or more.</param>
readonly record struct ScrollEnds(Vector2 Least, Vector2 Most)
{
    public static readonly ScrollEnds None = new(new(float.NegativeInfinity), new(float.PositiveInfinity));

    /// <summary>What would bring the content back inside its ends after this step.</summary>
    public Vector2 WayBack(Vector2 step)
    {
        var back = Vector2.Min(Most - step, Vector2.Zero) + Vector2.Max(Least - step, Vector2.Zero);
        return Vector2.ConditionalSelect(Vector2.LessThan(Vector2.Abs(back), new(.01f)), Vector2.Zero, back);
    }
}
