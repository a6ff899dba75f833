namespace Script.Utils;

/// <summary>A marker for templates, without any behaviour.</summary>
public sealed class RendererLayer : Component;
