namespace UI;

/// <summary>A mark that templates can carry.</summary>
public sealed class UIObjects : Component;
