namespace Platform;

/// <summary>What the interface works out with rectangles and their padding.</summary>
static class Geometry
{
    extension(Vector4 pad)
    {
        /// <summary>Left plus right, top plus bottom.</summary>
        public Vector2 Total => new(pad.X + pad.Z, pad.Y + pad.W);
    }

    extension(TextAlign align)
    {
        /// <summary>The point in shares of a rectangle, from its bottom-left corner.</summary>
        // The values go through the rows from top to bottom, and through each from left to right.
        public Vector2 Point => new((int)align % 3 / 2f, 1 - (int)align / 3 / 2f);
    }

    extension(Rect rect)
    {
        /// <summary>Smaller by left, top, right and bottom.</summary>
        public Rect Inside(Vector4 pad) => new(rect.X + pad.X, rect.Y + pad.W, rect.Width - pad.Total.X, rect.Height - pad.Total.Y);

        public Rect Join(Rect other) => Rect.Between(Vector2.Min(rect.Min, other.Min), Vector2.Max(rect.Max, other.Max));

        public Rect Meet(Rect other)
        {
            var min = Vector2.Max(rect.Min, other.Min);
            return Rect.Between(min, Vector2.Max(min, Vector2.Min(rect.Max, other.Max)));
        }

        /// <summary>The rectangle around this one after it has been moved, turned and scaled.</summary>
        public Rect Through(in Matrix4x4 matrix)
        {
            var center = Vector2.Transform(rect.Center, matrix);
            var half = (Vector2.Abs(new(matrix.M11, matrix.M12)) * Math.Abs(rect.Width)
                + Vector2.Abs(new(matrix.M21, matrix.M22)) * Math.Abs(rect.Height)) / 2;
            return Rect.Between(center - half, center + half);
        }
    }
}
