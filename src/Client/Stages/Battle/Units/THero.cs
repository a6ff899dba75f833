using Dizi.Game.Comp;

namespace Dizi.Game.Sprite;

/// <summary>A unit that carries its own health bar, and may have a hero skill.</summary>
public sealed class THero : TActor
{
    const float SizeOnBoard = .72f;
    const float GrowSeconds = .3f;

    public SpriteHeroHpComp HeroHpComp => (SpriteHeroHpComp)HpComp;

    /// <summary>On the board he is smaller, or he would hide whoever stands behind him. In the fight he grows.</summary>
    public void ShowOnBoard(bool isOnBoard)
    {
        var model = LoadComp.GoChar.Transform;
        Tween.KillAll(model);
        if (isOnBoard)
            model.LocalScale = new(SizeOnBoard);
        else
            Tween.Scale(model, Vector3.One, GrowSeconds);
    }

    protected override HealthBarComp AddHealthBar() => AddSpriteComp<SpriteHeroHpComp>();
}
