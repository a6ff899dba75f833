/*
 * Copies a river material's values while keeping the target's own mask, and resizes textures on
 * the CPU with bilinear interpolation. The two tasks share no state; resizing only reads its input
 * and returns a new texture.
 */
namespace Skeln.Map;

/// <summary>Helpers for textures and materials.</summary>
public static partial class Utils
{
    static readonly ShaderKey riverMask = "_RiverMask";

    /// <summary>Replaces all values of a river's material with those of another, except for its mask.</summary>
    public static void CopyRiverMaterial(Material? src, Material? target)
    {
        // Copying a material onto itself must stop here, because clearing the target would also
        // empty the source.
        if (src == null || target == null || src == target) return;

        // The mask is fetched before the clearing and set last, so that neither Clear nor a mask
        // copied from the source replaces it.
        var mask = target.Values.GetTexture(riverMask);
        target.Values.Clear();
        target.Values.CopyFrom(src.Values);
        target.Values.Set(riverMask, mask);
    }

    /// <summary>Returns a resized copy, interpolated between the pixels.</summary>
    public static Texture ResizeTexture(Texture texture2D, int targetX, int targetY)
    {
        int width = texture2D.Width, height = texture2D.Height;
        byte[] source = new byte[4 * width * height];
        byte[] target = new byte[4 * targetX * targetY];
        texture2D.GetPixels(source);
        for (int y = 0; y < targetY; y++)
        {
            for (int x = 0; x < targetX; x++)
            {
                // Maps pixel centres to pixel centres: from width 4 to 2, x = 0 gives 0.5, an even
                // blend of columns 0 and 1.
                float sourceX = (x + .5f) * width / targetX - .5f;
                float sourceY = (y + .5f) * height / targetY - .5f;
                Sample(sourceX, sourceY, target.AsSpan(4 * (x + y * targetX), 4));
            }
        }

        var resized = new Texture(targetX, targetY);
        resized.SetPixels(target);
        return resized;

        void Sample(float x, float y, Span<byte> pixel)
        {
            // Enlarging yields positions beyond the edge, such as -0.25 for x = 0 from width 2 to
            // 4.
            x = Math.Clamp(x, 0, width - 1);
            y = Math.Clamp(y, 0, height - 1);
            int left = (int)x;
            int low = (int)y;
            int right = Math.Min(left + 1, width - 1);
            int high = Math.Min(low + 1, height - 1);
            for (int part = 0; part < 4; part++)
            {
                float below = float.Lerp(At(left, low, part), At(right, low, part), x - left);
                float above = float.Lerp(At(left, high, part), At(right, high, part), x - left);
                pixel[part] = (byte)MathF.Round(float.Lerp(below, above, y - low));
            }
        }

        float At(int column, int row, int part) => source[4 * (column + row * width) + part];
    }
}
