namespace Dizi.Game.Sprite;

/// <summary>The stand below a soldier, with marks for the merge level. Allows several levels to use the same model.</summary>
public sealed class LevelStand : Component
{
    /// <summary>One for each level, starting with level 1.</summary>
    public Picture[] Stands = [];

    public void Show(int level) => SceneObject.Get<SpriteRenderer>().Picture = Stands[Math.Clamp(level, 1, Stands.Length) - 1];
}
