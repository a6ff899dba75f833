namespace UI;

/// <summary>A hero who may be invited.</summary>
public sealed class CHeroSlect
{
    public HeroData? mHeroData;

    /// <summary>A bit for each condition that the hero meets.</summary>
    public int mParams;

    /// <summary>The condition for which the hero has been chosen; -1 for none.</summary>
    public int mCell = -1;

    /// <summary>Whether no free condition fits. False for chosen heroes.</summary>
    public bool mIsGrey;

    public bool mIsSlect => mCell >= 0;
}
