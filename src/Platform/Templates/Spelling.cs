namespace Platform;

/// <summary>Suggests a known name that is similar to an unknown one.</summary>
static class Spelling
{
    /// <summary>Returns the end of a message, "; did you mean …?", or "" if no known word is similar.</summary>
    public static string Hint(string written, IEnumerable<string> words)
    {
        string folded = written.ToLowerInvariant();
        string? best = null;
        int minDistance = Math.Max(2, Math.Min(written.Length / 3, 8)) + 1;
        foreach (string word in words)
        {
            if (word == written) continue;

            int distance = Distance(folded, word.ToLowerInvariant(), minDistance);
            if (distance >= minDistance) continue;

            best = word;
            minDistance = distance;
        }

        // If no word is very similar, the name may be correct but in another place.
        string name = "/" + written[(written.LastIndexOf('/') + 1)..];
        if (minDistance > 2) best = words.FirstOrDefault(IsElsewhere) ?? best;
        return best == null ? "" : $"; did you mean \"{best}\"?";

        bool IsElsewhere(string word) => word != written && ("/" + word).EndsWith(name, StringComparison.Ordinal);
    }

    /// <summary>Number of letters to add, remove or change; <paramref name="limit"/> if the lengths alone differ by that much.</summary>
    static int Distance(string a, string b, int limit)
    {
        if (Math.Abs(a.Length - b.Length) >= limit) return limit;

        int[] row = [.. Enumerable.Range(0, b.Length + 1)];
        for (int i = 0; i < a.Length; i++)
        {
            int corner = row[0]++;
            for (int j = 0; j < b.Length; j++)
            {
                int changed = corner + (a[i] == b[j] ? 0 : 1);
                int addedOrLeftOut = 1 + Math.Min(row[j], row[j + 1]);
                corner = row[j + 1];
                row[j + 1] = Math.Min(changed, addedOrLeftOut);
            }
        }

        return row[^1];
    }
}
