namespace Platform;

/// <summary>An error in a template, or an unknown name.</summary>
public sealed class TemplateException(string message) : Exception(message)
{
    /// <summary>Adds a similar known word to the message, if there is one.</summary>
    public TemplateException(string message, string written, IEnumerable<string> words) : this(message + Spelling.Hint(written, words)) { }
}

/// <summary>Collects errors in files, without duplicates.</summary>
sealed class Mistakes
{
    readonly List<string> lines = [];

    public IReadOnlyList<string> Lines => lines;

    public void Add(Origin origin, string message)
    {
        string line = $"{origin}: {message}";
        if (!lines.Contains(line)) lines.Add(line);
    }

    /// <summary>Runs the work and records an error at that origin if it fails. Returns false in that case.</summary>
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
        catch (Exception refusal) // For example, a component has rejected a value from the file.
        {
            var cause = refusal.GetBaseException();
            Add(origin, $"{cause.GetType().Name} in {cause.TargetSite?.DeclaringType?.Name}.{cause.TargetSite?.Name}: {cause.Message}");
        }

        return false;
    }
}
