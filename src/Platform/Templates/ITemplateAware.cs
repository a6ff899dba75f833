namespace Platform;

/// <summary>A component that completes itself from the tree around it.</summary>
public interface ITemplateAware
{
    /// <summary>
    /// Called once, on the shared template, with all references set. Store results in public members, which are copied to instances.
    /// </summary>
    void OnTemplateBuilt();
}
