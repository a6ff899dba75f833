namespace Platform;

/// <summary>Ends the reading of one attribute or element; the rest of the file still loads.</summary>
public sealed class TemplateException(string message) : Exception(message)
{
    /// <summary>The message with the nearest of the known words, if one is near.</summary>
    public TemplateException(string message, string written, IEnumerable<string> known) : this(message + Spelling.Hint(written, known)) { }
}

/// <summary>What is wrong in the files that one load reads, each line once.</summary>
sealed class Mistakes
{
    readonly List<string> lines = [];

    public IReadOnlyList<string> Lines => lines;

    public void Add(Origin origin, string message)
    {
        string line = $"{origin}: {message}";
        if (!lines.Contains(line)) lines.Add(line);
    }

    /// <summary>False when the work ended in a mistake.</summary>
    public bool Try(Origin origin, Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (TemplateException mistake)
        {
            Add(origin, mistake.Message);
        }
        catch (Exception refusal) // A component has thrown at what the file told it.
        {
            var cause = refusal.GetBaseException();
            Add(origin, $"{cause.GetType().Name} in {cause.TargetSite?.DeclaringType?.Name}.{cause.TargetSite?.Name}: {cause.Message}");
        }

        return false;
    }
}
