namespace Platform;

/// <summary>Triangulates an outline of any shape by ear clipping.</summary>
sealed class EarClipper
{
    /// <summary>The indices of the remaining corners.</summary>
    readonly List<int> ring = [];

    /// <param name="first">The outline goes from this corner to the last one, with the inside on its left.</param>
    public void Fill(ReadOnlySpan<Vector2> corners, int first, List<int> triangles)
    {
        ring.Clear();
        for (int i = first; i < corners.Length; i++) ring.Add(i);

        int at = 0, passed = 0;
        while (ring.Count > 2)
        {
            int here = at % ring.Count;
            int before = ring[(here + ring.Count - 1) % ring.Count];
            int after = ring[(here + 1) % ring.Count];

            // If the remaining corners are on one line, there is no ear, and any corner will do.
            if (passed < ring.Count && !IsEar(corners, before, ring[here], after))
            {
                at = here + 1;
                passed++;
                continue;
            }

            triangles.Add(before);
            triangles.Add(ring[here]);
            triangles.Add(after);
            ring.RemoveAt(here);
            at = here;
            passed = 0;
        }
    }

    bool IsEar(ReadOnlySpan<Vector2> corners, int before, int here, int after)
    {
        Vector2 a = corners[before], b = corners[here], c = corners[after];
        if (Turn(a, b, c) <= 0) return false;

        foreach (int other in ring)
        {
            // The connection to a hole passes the same points twice.
            var spot = corners[other];
            if (spot == a || spot == b || spot == c) continue;

            if (Turn(a, b, spot) >= 0 && Turn(b, c, spot) >= 0 && Turn(c, a, spot) >= 0) return false;
        }

        return true;
    }

    /// <summary>Positive for a left turn.</summary>
    static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
