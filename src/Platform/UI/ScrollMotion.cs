namespace Platform;

/// <summary>
/// Moves scrolled content while it isn't being dragged: by wheel and keys, by inertia after a drag, and back from beyond an end.
/// </summary>
sealed class ScrollMotion
{
    /// <summary>How fast the content follows the wheel. A higher value is faster, as for the next two.</summary>
    const float WheelRate = 18;

    /// <summary>How fast the content springs back from beyond its end.</summary>
    const float SpringRate = 18;

    /// <summary>How fast the content's speed adapts to that of a drag.</summary>
    const float ThrowRate = 33;

    /// <summary>How quickly the content loses speed after a drag. A higher value is quicker.</summary>
    const float Friction = 2;

    /// <summary>The speed below which the content stops, in units per second.</summary>
    const float MinSpeed = 8;

    /// <summary>The remaining distance by which wheel and keys will move the content.</summary>
    Vector2 wheelLeft;

    Vector2 velocity;

    /// <summary>In units per second.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    public void Stop()
    {
        velocity = default;
        StopWheel();
    }

    public void StopWheel() => wheelLeft = default;

    /// <summary>Moves the content by the given distance over the next frames.</summary>
    public void Wheel(Vector2 delta)
    {
        velocity = default;
        wheelLeft += delta;
    }

    /// <summary>Adapts the speed to a drag that has moved the content by <paramref name="delta"/> in this frame.</summary>
    public void FollowDrag(Vector2 delta, float seconds) =>
        velocity = Vector2.Lerp(delta / seconds, velocity, MathF.Exp(-ThrowRate * seconds));

    /// <summary>Returns how far the content moves in this frame.</summary>
    /// <param name="elastic">Whether it may move beyond its ends and then springs back.</param>
    /// <param name="inertia">Whether it keeps moving after a drag.</param>
    public Vector2 Step(float seconds, ScrollEnds ends, bool elastic, bool inertia)
    {
        var step = WheelStep(seconds, ends);
        var back = elastic ? ends.ReturnStep(step) : default;
        step.X += back.X != 0 ? Spring(Axis.X, back.X, seconds) : Fly(Axis.X, seconds, inertia);
        step.Y += back.Y != 0 ? Spring(Axis.Y, back.Y, seconds) : Fly(Axis.Y, seconds, inertia);
        return elastic ? step : StopAtEnds(step, ends);
    }

    /// <summary>The wheel never moves the content beyond an end.</summary>
    Vector2 WheelStep(float seconds, ScrollEnds ends)
    {
        if (wheelLeft == default) return default;

        var step = wheelLeft.Length() < 1 ? wheelLeft : wheelLeft * (1 - MathF.Exp(-WheelRate * seconds));
        wheelLeft -= step;
        return step + ends.ReturnStep(step);
    }

    float Fly(int axis, float seconds, bool inertia)
    {
        float speed = inertia && Math.Abs(velocity[axis]) > MinSpeed ? velocity[axis] : 0;
        float slowed = speed * MathF.Exp(-Friction * seconds);
        velocity[axis] = slowed;
        return (speed - slowed) / Friction;
    }

    // Critically damped, which is the fastest way back without oscillating.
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
        var back = ends.ReturnStep(step);
        if (back.X != 0) velocity.X = 0;
        if (back.Y != 0) velocity.Y = 0;
        return step + back;
    }
}

/// <summary>How far the content can still move in each direction.</summary>
/// <param name="Least">The distance to one end: 0 or less on each axis, unless the content is beyond it.</param>
/// <param name="Most">The distance to the other end: 0 or more, unless the content is beyond it.</param>
readonly record struct ScrollEnds(Vector2 Least, Vector2 Most)
{
    public static readonly ScrollEnds None = new(new(float.NegativeInfinity), new(float.PositiveInfinity));

    /// <summary>The movement that would bring the content back within its ends after this step.</summary>
    public Vector2 ReturnStep(Vector2 step)
    {
        var back = Vector2.Min(Most - step, Vector2.Zero) + Vector2.Max(Least - step, Vector2.Zero);
        return Vector2.ConditionalSelect(Vector2.LessThan(Vector2.Abs(back), new(.01f)), Vector2.Zero, back);
    }
}
