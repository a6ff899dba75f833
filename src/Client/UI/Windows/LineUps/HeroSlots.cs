namespace UI;

/// <summary>A line-up's four hero slots. The first is always available, the others are unlocked by stages.</summary>
public static class HeroSlots
{
    public const int Count = 4;

    public static string KeyOf(int place) => $"Unlock_Hero_Slot{place}";

    public static bool IsOpen(int place) => place <= 0 || MenuOepnUtils.CheckFuncOpenState(KeyOf(place));

    /// <summary>Opens the choice of heroes, or the eras if the slot is still locked.</summary>
    public static void Choose(int teamIndex, int place)
    {
        if (IsOpen(place))
            PopupManager.I.ShowLayer<UIChangeHero>(new UIChangeHero.CreateData { TeamIndex = teamIndex });
        else
            TaskUtils.JumpToEra();
    }
}
