using Game.Sprite.Fight;
using static Dizi.Game.Sprite.SpriteAnimStateEnum;

namespace Game.Sprite;

/// <summary>
/// The player's dragon, next to the nest. Like a soldier on a tower, it attacks enemies in range. It can't be hurt, but is knocked out when
/// a monster reaches the home.
/// </summary>
public sealed class TDragon : TActor
{
    /// <summary>From this level on, the model would be scaled down. The table ends before it.</summary>
    const int GrownLevel = 3;

    const float GrownScale = .7f;

    protected override float ModelScale => CH<CR8Dragon>.I(Data.SpriteId)?.DragonLevel < GrownLevel ? 1 : GrownScale;

    /// <summary>Shows the dragon again, since it remains visible while it is knocked out.</summary>
    public override void OnFallen(bool isKill)
    {
        VisibleComp.VisibleSpriteRender = true;
        AnimComp.AnimState = ANIM_DIE;
    }

    protected override SpriteFightComp NewFightComp() => new SpriteTowerFightComp(this);
}
