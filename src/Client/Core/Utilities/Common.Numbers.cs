namespace Skeln;

/// <summary>General helpers of the framework. Outside its namespace, write <c>Skeln.Common</c> in full.</summary>
public static partial class Common
{
    public static bool FloatEqual(float a, float b, float tolerance = SCommon.FLOAT_EPSILON) => Math.Abs(b - a) <= tolerance;

    /// <summary>Whether the value is within the bounds (inclusive), which can be given in any order.</summary>
    public static bool IsClamp(float value, float minValue, float maxValue) =>
        value >= Math.Min(minValue, maxValue) && value <= Math.Max(minValue, maxValue);

    /// <summary>Normalises an angle to the range from 0 to 360 (exclusive).</summary>
    public static float SimplifyDegree_360(float degreeValue)
    {
        float degrees = degreeValue % 360;
        return degrees < 0 ? degrees + 360 : degrees;
    }

    /// <summary>Returns the angle between -90 and 90 with the same sine.</summary>
    public static float SimplifyDegree_90(float degreeValue)
    {
        float degrees = SimplifyDegree_360(degreeValue);
        if (degrees > 270) return degrees - 360;
        if (degrees > 90) return 180 - degrees;
        return degrees;
    }

    /// <summary>Turns an angle by up to <paramref name="maxDelta"/> degrees, in the shorter direction.</summary>
    public static float DegreeTowards(float from, float to, float maxDelta)
    {
        from = SimplifyDegree_360(from);
        to = SimplifyDegree_360(to);

        float delta = to - from;
        if (Math.Abs(delta) > 180) delta -= MathF.CopySign(360, delta);
        return Math.Abs(delta) < maxDelta ? to : SimplifyDegree_360(from + MathF.CopySign(maxDelta, delta));
    }

    public static byte RecyclingShiftLeft(byte v, int bits) => byte.RotateLeft(v, bits);
    public static byte RecyclingShiftRight(byte v, int bits) => byte.RotateRight(v, bits);
    public static uint RecyclingShiftLeft(uint v, int bits) => uint.RotateLeft(v, bits);
    public static uint RecyclingShiftRight(uint v, int bits) => uint.RotateRight(v, bits);

    /// <summary>Splits a number into its four bytes, the most significant first.</summary>
    public static void UInt4Bit(uint v, out uint first, out uint second, out uint third, out uint fourth)
    {
        first = v >> 24;
        second = v >> 16 & 0xFF;
        third = v >> 8 & 0xFF;
        fourth = v & 0xFF;
    }

    public static void Bit4UInt(uint first, uint second, uint third, uint fourth, out uint v) =>
        v = first << 24 | (second & 0xFF) << 16 | (third & 0xFF) << 8 | fourth & 0xFF;

    /// <summary>Converts a colour in the form 0xRRGGBBAA.</summary>
    public static Color ConverHex2RGBA(uint hex)
    {
        UInt4Bit(hex, out uint red, out uint green, out uint blue, out uint alpha);
        return new Color(red / 255f, green / 255f, blue / 255f, alpha / 255f);
    }

    /// <summary>Intersects a line segment with a circle on the ground. Returns the number of points, nearest to the start first.</summary>
    /// <param name="Radius2">The radius itself, not its square.</param>
    public static int LineInterCircle(
        Vector3 ptStart, Vector3 ptEnd, Vector3 ptCenter, double Radius2, out Vector3 ptInter1, out Vector3 ptInter2)
    {
        const float tolerance = .0001f;
        ptInter1 = Vector3.Zero;
        ptInter2 = Vector3.Zero;

        float length = Vector2.Distance(ptStart.XZ, ptEnd.XZ);
        if (length == 0) return 0;

        var direction = (ptEnd.XZ - ptStart.XZ) / length;
        var toCenter = ptCenter.XZ - ptStart.XZ;
        float foot = Vector2.Dot(toCenter, direction);
        double halfChordSquared = Radius2 * Radius2 - toCenter.LengthSquared() + (double)foot * foot;
        if (halfChordSquared < 0) return 0;

        float halfChord = (float)Math.Sqrt(halfChordSquared);
        int count = 0;
        foreach (float along in (ReadOnlySpan<float>)[foot - halfChord, foot + halfChord])
        {
            bool isOnSegment = along > -tolerance && along - length < tolerance;
            if (!isOnSegment) continue;

            var meeting = (ptStart.XZ + direction * along).OnGround;
            if (count == 0)
                ptInter1 = meeting;
            else
                ptInter2 = meeting;
            count++;
        }

        return count;
    }
}
