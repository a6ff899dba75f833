namespace Platform;

/// <summary>A text that looks its key up itself. One that doesn't gets the words from the theme's text table when its template is read.</summary>
public interface ILocalizedText
{
    string Key { set; }
}

/// <summary>A component that completes itself from the tree around it.</summary>
public interface ITemplateAware
{
    /// <summary>Runs once, on the shared template, when all references are set. Keep what is found in public members: copies get those.</summary>
    void OnTemplateBuilt();
}
