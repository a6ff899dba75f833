namespace Dizi;

/// <summary>The decoration of the battle scene.</summary>
[Later("Formation")]
public class LevelDecSpriteGroup : Component;
