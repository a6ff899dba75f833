namespace Game.Sprite;

/// <summary>
/// The player's dragon, at home beside the egg. Like a soldier on a tower it fights whoever comes near; nothing can hurt it.
/// </summary>
public sealed class TDragon : TActor
{
    protected override float ModelScale => CH<CR8Dragon>.I(Data.SpriteId)?.DragonLevel < 3 ? 1 : .8f;

    public override void OnFallen(bool isKill) => SpriteManager.I.SetIdleSprite(this);
}
