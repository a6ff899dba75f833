namespace Platform;

/// <summary>Helpers for padding and alignment.</summary>
static class Geometry
{
    extension(Vector4 pad)
    {
        /// <summary>The total padding on each axis: left plus right, top plus bottom.</summary>
        public Vector2 Total => new(pad.X + pad.Z, pad.Y + pad.W);
    }

    extension(TextAlign align)
    {
        /// <summary>The point as fractions of a rectangle, from its bottom-left corner.</summary>
        // The values go through the rows from top to bottom, and through each from left to right.
        public Vector2 Point => new((int)align % 3 / 2f, 1 - (int)align / 3 / 2f);
    }
}
