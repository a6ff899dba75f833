namespace UI;

[Later("Hero")]
public sealed class CHeroSlect
{
    public bool mIsSlect;
    public HeroData? mHeroData;
    public int mParams;
}
