namespace Platform;

/// <summary>A component that completes itself from the tree around it.</summary>
public interface ITemplateAware
{
    /// <summary>
    /// Called on the shared template when all references are set. Store results in public members, which are copied to instances.
    /// </summary>
    void OnTemplateBuilt();
}
