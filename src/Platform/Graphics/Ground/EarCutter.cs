namespace Platform;

/// <summary>Lays triangles over an outline with any bends: ear after ear is cut off.</summary>
sealed class EarCutter
{
    /// <summary>The numbers of those corners that are still there.</summary>
    readonly List<int> ring = [];

    /// <param name="first">The outline leads from this corner to the last one, with its inside on the left.</param>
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

            // Corners that lie on one line leave no ear; then any will do.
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
            // The way over to a hole and back passes the same places twice.
            var spot = corners[other];
            if (spot == a || spot == b || spot == c) continue;

            if (Turn(a, b, spot) >= 0 && Turn(b, c, spot) >= 0 && Turn(c, a, spot) >= 0) return false;
        }

        return true;
    }

    /// <summary>Positive when the way bends to the left.</summary>
    static float Turn(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
