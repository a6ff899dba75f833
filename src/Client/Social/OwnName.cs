using UI;

/// <summary>The name of the first day was given by the game. Before others read it somewhere, the player chooses one.</summary>
public static class OwnName
{
    /// <param name="then">What the player was about to do; it follows by itself once the name is saved.</param>
    /// <param name="orElse">Follows if the player closes the question instead.</param>
    /// <returns>The player has chosen a name. If not, the game asks for it now.</returns>
    public static bool IsChosenOrAsk(Action? then = null, Action? orElse = null)
    {
        if (LPlayer.I.FreeChangeNameTimes == 0) return true;

        PopupManager.I.ShowPanel<UIPlayerReName>(
            new UIPlayerReNameData { ReasonKey = "PLAYER_name_first", Named = then, CancelCallBack = orElse });
        return false;
    }
}
