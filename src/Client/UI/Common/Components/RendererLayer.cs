namespace Script.Utils;

/// <summary>Only a mark.</summary>
public sealed class RendererLayer : Component;
