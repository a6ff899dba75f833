namespace Logic;

[Later("Shop")]
public sealed class HeroGiftMgr : Ins<HeroGiftMgr>
{
    public bool GetIsBuyHero() => false;
}
