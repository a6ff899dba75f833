namespace UI;

/// <summary>A marker without any behaviour.</summary>
public sealed class UIObjects : Component;
