namespace UI;

/// <summary>A marker for templates, without any behaviour.</summary>
public sealed class UIObjects : Component;
