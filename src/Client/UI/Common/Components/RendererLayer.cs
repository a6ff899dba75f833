namespace Script.Utils;

/// <summary>A mark that templates can carry.</summary>
public sealed class RendererLayer : Component;
