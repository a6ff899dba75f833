namespace Skeln.Map;

/// <summary>Calculations that the map's classes share. Rectangles on the map store the map's x and z in X and Y.</summary>
public static partial class Utils
{
    /// <summary>Polygons are clipped with integers. This is how many of them make one map unit.</summary>
    public static readonly float gScaleFactor = 10000;

    /// <summary>Whether the values are equal, apart from float rounding errors.</summary>
    public static bool Approximately(float a, float b) =>
        MathF.Abs(a - b) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    public static bool Approximately(float a, float b, float epsilon) => MathF.Abs(a - b) <= epsilon;

    public static bool Approximately(Vector3 a, Vector3 b, float epsilon) =>
        Vector3.LessThanOrEqualAll(Vector3.Abs(a - b), new(epsilon));

    /// <summary>Whether the points are too close to tell apart.</summary>
    public static bool IsSamePoint(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-10f;

    public static bool GE(float a, float b, float epsilon) => Approximately(a, b, epsilon) || a - b >= epsilon;
    public static bool LE(float a, float b, float epsilon) => GE(b, a, epsilon);
    public static bool GT(float a, float b, float epsilon) => a - b >= epsilon;
    public static bool LT(float a, float b, float epsilon) => GT(b, a, epsilon);
    public static bool GTE(float a, float b, float epsilon) => GT(a, b, epsilon);
    public static bool LTE(float a, float b, float epsilon) => LT(a, b, epsilon);

    // Unlike SmoothStep, the easing functions don't clamp t to the range from 0 to 1.
    public static float EaseInQuad(float start, float end, float t) => start + (end - start) * t * t;
    public static float EaseOutQuad(float start, float end, float t) => start - (end - start) * t * (t - 2);
    public static float EaseInCubic(float start, float end, float t) => start + (end - start) * t * t * t;
    public static float EaseOutCubic(float start, float end, float t) => EaseInCubic(end, start, 1 - t);
    public static float EaseInQuart(float start, float end, float t) => start + (end - start) * t * t * t * t;
    public static float EaseOutQuart(float start, float end, float t) => EaseInQuart(end, start, 1 - t);
    public static float EaseInQuint(float start, float end, float t) => start + (end - start) * t * t * t * t * t;

    /// <summary>Stops a thousandth short of the end.</summary>
    public static float EaseOutExpo(float start, float end, float t) => start + (end - start) * (1 - MathF.Pow(2, -10 * t));

    public static float SmoothStep(float start, float end, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return start + (end - start) * t * t * (3 - 2 * t);
    }

    /// <summary>Never moves past the target.</summary>
    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;

    /// <inheritdoc cref="MoveTowards(float, float, float)"/>
    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        float distance = Vector3.Distance(from, to);
        return distance <= step ? to : from + (to - from) * (step / distance);
    }

    /// <summary>Moves towards the target like a critically damped spring.</summary>
    /// <param name="smoothTime">In seconds. Starting from rest, the value covers about 60 % of the way in this time.</param>
    /// <param name="seconds">The time since the last call.</param>
    public static float SmoothDamp(float from, float to, ref float velocity, float smoothTime, float seconds)
    {
        float stiffness = 2 / smoothTime;
        float away = from - to;
        float pull = (velocity + stiffness * away) * seconds;
        float rest = MathF.Exp(-stiffness * seconds);
        velocity = (velocity - stiffness * pull) * rest;
        return to + (away + pull) * rest;
    }

    public static float MapTo(float value, float oldMin, float oldMax, float newMin, float newMax) =>
        float.Lerp(newMin, newMax, Math.Clamp((value - oldMin) / (oldMax - oldMin), 0, 1));

    /// <summary>Converts a coordinate to thousandths, as used for paths.</summary>
    public static int F2I(float value) => (int)(value * 1000);

    public static float I2F(int value) => value / 1000f;
    public static int UpScale(float value) => (int)(gScaleFactor * value);
    public static double DownScale(long value) => value / gScaleFactor;

    /// <summary>Unique if both numbers are between 0 and 65535.</summary>
    public static int MakeInt32Key(int a, int b) => a | b << 16;

    /// <summary>Unique if the second number isn't negative.</summary>
    public static long MakeInt64Key(int a, int b) => (long)a << 32 | (long)b;

    /// <summary>Returns the remainder. Works for numbers down to -y.</summary>
    public static int Mod(int x, int y) => x < 0 ? x + y : x % y;

    public static bool IsPOT(int value) => value >= 1 && (value & value - 1) == 0;

    /// <summary>
    /// Returns the size of a texture that has room for this many pixels and powers of two as its sides. It is as small as possible, apart
    /// from 2 x 2 for two pixels.
    /// </summary>
    public static (int Width, int Height) CalculateSmallestPOTTextureSize(int totalPixelsCount)
    {
        int side = (int)Math.Ceiling(Math.Sqrt(totalPixelsCount));
        if (side == 0) return (0, 0);

        int width = (int)BitOperations.RoundUpToPowerOf2((uint)side);
        int height = width;
        if (width == side) return (width, width);

        while (height > 1 && width * (height / 2) >= totalPixelsCount) height /= 2;
        return (width, height);
    }
}
