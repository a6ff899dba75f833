using UI;

/// <summary>The name of the first day was given by the game. Before others read it somewhere, the player chooses one.</summary>
public static class OwnName
{
    /// <summary>On the player's own screen. Nobody likes to be called by a number, so the game says what it calls everybody.</summary>
    public static string Shown =>
        LPlayer.I.FreeChangeNameTimes == 0 ? LPlayer.I.PlayerName : LocalizationMgr.Get("PLAYER_nameless");

    /// <summary>Whoever has that name, as the player reads it in lists and reports.</summary>
    public static string Called(string? name) => !string.IsNullOrEmpty(name) && name == LPlayer.I.PlayerName ? Shown : name ?? "";

    /// <param name="then">What the player was about to do; it follows by itself once the name is saved.</param>
    /// <returns>The player has chosen a name. If not, the game asks for it now.</returns>
    public static bool IsChosenOrAsk(Action then)
    {
        if (LPlayer.I.FreeChangeNameTimes == 0) return true;

        PopupManager.I.ShowPanel<UIPlayerReName>(new UIPlayerReNameData { ReasonKey = "PLAYER_name_first", Named = then });
        return false;
    }
}
