namespace UI;

/// <summary>The four places of a line-up. The first is always open, the others come with the stages.</summary>
public static class HeroPlaces
{
    public const int Count = 4;

    public static string KeyOf(int place) => $"Unlock_Hero_Slot{place}";

    public static bool IsOpen(int place) => place <= 0 || MenuOepnUtils.CheckFuncOpenState(KeyOf(place));

    /// <summary>Leads to the choice of heroes, or from a place that isn't open yet to the eras.</summary>
    public static void Choose(int teamIndex, int place)
    {
        if (IsOpen(place))
            PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData { TeamIndex = teamIndex });
        else
            TaskUtils.JumpToEra();
    }
}
