namespace Dizi.Game.Sprite;

/// <summary>The stand under a soldier, whose marks tell the merge level. It lets one model serve several levels.</summary>
public sealed class LevelStand : Component
{
    /// <summary>One for each level, from 1 on.</summary>
    public Picture[] Stands = [];

    public void Show(int level) => SceneObject.Get<SpriteRenderer>().Picture = Stands[Math.Clamp(level, 1, Stands.Length) - 1];
}
