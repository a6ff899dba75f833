using static UI.SendMailFilterTabType;

namespace UI;

/// <summary>Lists of players to choose from. The window has no pages for the last two.</summary>
public enum SendMailFilterTabType { Recent, Alliance, Horde, Following }

/// <summary>Lets the user select players for a letter, a chat room or an invitation.</summary>
public static class SendMailFilter
{
    /// <param name="callBack">Called with the players ticked on the page that was shown last. Not called if the window is closed without
    /// confirming.</param>
    /// <param name="playersNotShow">Players to leave out, because they are already selected or can't be.</param>
    public static void ShowFilter(
        IEnumerable<SendMailFilterTabType> filtersToShow, Action<List<UIWriteMail.Receiver>> callBack,
        IEnumerable<long>? playersNotShow = null) =>
        PopupManager.I.ShowPanel<UISendMailFilter>(new UISendMailFilterArgs
        {
            ShowTab = [.. filtersToShow],
            CallBack = callBack,
            PlayersNotShow = [.. playersNotShow ?? []],
        });

    public static void ShowAllFilter(Action<List<UIWriteMail.Receiver>> callBack) => ShowFilter([Recent, Alliance], callBack);
    public static void ShowRecentFilter(Action<List<UIWriteMail.Receiver>> callBack) => ShowFilter([Recent], callBack);
    public static void ShowAllianceFilter(Action<List<UIWriteMail.Receiver>> callBack) => ShowFilter([Alliance], callBack);
}
