namespace UI;

// What the hero button of the main screen does for the window, and how it looks meanwhile.
public sealed partial class UIHero_Upgrade
{
    public enum HeroOpState { None, Recommend, CanUpgrade, Upgrade, SelectHero, UpStar, UpSkill, HeroRecruit, HeroMercenary }

    HeroOpState curState, lastState;

    public void PublicOnClick()
    {
        switch (curState)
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
        (lastState, curState) = (curState, state);
        UIMainPopup.I?.HeroTab.ShowAction(state);
    }
}
