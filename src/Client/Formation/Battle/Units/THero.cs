using Dizi.Game.Comp;

namespace Dizi.Game.Sprite;

/// <summary>A unit that carries its own health bar, and may have a hero skill.</summary>
public sealed class THero : TActor
{
    public SpriteHeroHpComp HeroHpComp => (SpriteHeroHpComp)HpComp;

    protected override HealthBarComp AddHealthBar() => AddSpriteComp<SpriteHeroHpComp>();
}
