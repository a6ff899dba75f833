namespace Platform;

/// <summary>A component that completes itself from the tree around it.</summary>
public interface ITemplateAware
{
    /// <summary>
    /// Runs once, on the shared template, when all references are set. Keep what is found in public members: copies get those.
    /// </summary>
    void OnTemplateBuilt();
}
