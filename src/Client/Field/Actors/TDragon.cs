using Game.Sprite.Fight;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;

namespace Game.Sprite;

/// <summary>
/// The player's dragon, at home beside the nest. Like a soldier on a tower it fights whoever comes near; nothing can hurt it, but it falls
/// with the home.
/// </summary>
public sealed class TDragon : TActor
{
    /// <summary>From this level on its model is a larger one, which is scaled down.</summary>
    const int GrownLevel = 3;

    const float GrownScale = .7f;

    protected override float ModelScale => CH<CR8Dragon>.I(Data.SpriteId)?.DragonLevel < GrownLevel ? 1 : GrownScale;

    /// <summary>Unlike all others the dragon stays in sight when it has fallen, since it gets up again.</summary>
    public override void OnFallen(bool isKill)
    {
        VisibleComp.VisibleSpriteRender = true;
        AnimComp.AnimState = ANIM_DIE;
    }

    protected override SpriteFightComp NewFightComp() => new SpriteTowerFightComp(this);
}
