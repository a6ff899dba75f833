namespace Logic;

[Later("Shop")]
public sealed class HeroGiftMgr : SessionIns<HeroGiftMgr>
{
    public bool GetIsBuyHero() => false;
}
