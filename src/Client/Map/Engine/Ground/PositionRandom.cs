namespace Skeln.Map;

/// <summary>Pseudo-random numbers that depend only on a position and a seed.</summary>
public static class PositionRandom
{
    /// <summary>Returns a number from 0 to 1 that is fixed for each position and changes smoothly between whole coordinates.</summary>
    public static float Noise(float x, float z, uint seed)
    {
        int left = (int)MathF.Floor(x);
        int low = (int)MathF.Floor(z);
        float across = SmoothStep(x - left);
        float up = SmoothStep(z - low);
        float near = float.Lerp(Chance(left, low, seed), Chance(left + 1, low, seed), across);
        float far = float.Lerp(Chance(left, low + 1, seed), Chance(left + 1, low + 1, seed), across);
        return float.Lerp(near, far, up);

        static float SmoothStep(float share) => share * share * (3 - 2 * share);
    }

    /// <summary>Returns a fixed number from 0 to 1 for a pair of integers.</summary>
    public static float Chance(int x, int z, uint seed)
    {
        uint hash = (uint)x * 0x9E3779B1 ^ (uint)z * 0x85EBCA77 ^ seed * 0xC2B2AE3D;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 12) * 0x297A2D39;
        return (hash ^ hash >> 15) * (1f / uint.MaxValue);
    }
}
