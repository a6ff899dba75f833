namespace Script.Utils;

/// <summary>A marker without any behaviour.</summary>
public sealed class RendererLayer : Component;
