namespace Skeln.Act;

/// <summary>Lets code switch the pictures of a model's parts.</summary>
public sealed class ActorSpriteAnim : Component
{
    public List<ActorSpriteGroup> groups = [];

    /// <summary>A number that is out of range changes nothing.</summary>
    public void SetSpriteGroup(int group, int sprite) => groups.ElementAtOrDefault(group)?.SetSprite(sprite);
}

/// <summary>A part of a model, and the pictures to choose from.</summary>
public sealed class ActorSpriteGroup
{
    public SpriteRenderer? renderer;
    public Picture[] sprites = [];

    public void SetSprite(int index)
    {
        if (index >= 0 && index < sprites.Length) renderer.Alive?.Picture = sprites[index];
    }
}
