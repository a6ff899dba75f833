using Dizi.Game.Comp;

namespace Dizi.Game.Sprite;

/// <summary>A unit that carries its own health bar, and may have a hero skill.</summary>
public sealed class THero : TActor
{
    const float SizeOnBoard = .72f;
    const float GrowSeconds = .3f;

    public SpriteHeroHpComp HeroHpComp => (SpriteHeroHpComp)HpComp;

    /// <summary>Makes the hero smaller on the board, so that the units behind them can be seen, and larger again for the fight.</summary>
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
