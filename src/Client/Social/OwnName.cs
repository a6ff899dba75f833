/// <summary>Players start with a generated name. For some actions, they have to choose their own first.</summary>
public static class OwnName
{
    /// <param name="then">The interrupted action. It is continued once the name has been saved.</param>
    /// <param name="orElse">Called if the player closes the dialog without choosing a name.</param>
    /// <returns>True if the player has already chosen a name. Otherwise, opens the dialog.</returns>
    public static bool EnsureChosen(Action? then = null, Action? orElse = null)
    {
        if (LPlayer.I.FreeChangeNameTimes == 0) return true;

        PopupManager.I.ShowPanel<UIPlayerReName>(
            new UIPlayerReNameData { ReasonKey = "PLAYER_name_first", Renamed = then, CancelCallBack = orElse });
        return false;
    }
}
