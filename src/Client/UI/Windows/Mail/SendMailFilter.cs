using static UI.SendMailFilterTabType;

namespace UI;

/// <summary>The lists of people to choose from.</summary>
public enum SendMailFilterTabType { Recent, Alliance, Horde, Following }

/// <summary>Lets the player choose people: for a letter, a chat room or an invitation.</summary>
public static class SendMailFilter
{
    /// <param name="callBack">Gets those who were ticked on the page that was shown last. A window that is closed without a choice calls
    /// nobody.</param>
    /// <param name="playersNotShow">Who is chosen already, or can't be.</param>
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
