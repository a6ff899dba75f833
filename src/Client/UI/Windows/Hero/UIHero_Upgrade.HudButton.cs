namespace UI;

// What the hero button of the main screen does for the window, and how it looks meanwhile.
public sealed partial class UIHero_Upgrade
{
    public enum HeroOpState { None, Recommend, CanUpgrade, Upgrade, SelectHero, UpStar, UpSkill, HeroRecruit, HeroMercenary }

    /// <summary>What the page of the heroes wants of the button.</summary>
    HeroOpState wantedState;

    /// <summary>The soldiers have no use for it, whatever the server tells of the heroes meanwhile.</summary>
    HeroOpState CurState => soldierPage.Active ? HeroOpState.HeroMercenary : wantedState;

    public void PublicOnClick()
    {
        switch (CurState)
        {
            case HeroOpState.Recommend: OnClickAddHeroBtn(); break;
            case HeroOpState.CanUpgrade: OnClickLevelUpBtn(); break;
            case HeroOpState.Upgrade: OnUpdateHero(); break;
            case HeroOpState.SelectHero: OnClickSelectHero(); break;
            case HeroOpState.HeroRecruit: OnClickRecruitHero(); break;
        }
    }

    void ChangeState(HeroOpState state)
    {
        wantedState = state;
        ShowAction(CurState);
    }

    static void ShowAction(HeroOpState state) => UIMainPopup.I?.HeroTab.ShowAction(state);
}
