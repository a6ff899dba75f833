using cspb;
using ProtoBuf;

namespace Testing;

/// <summary>
/// Switches to another tab before the server has answered. Rewards must still be shown there, but no other window may open.
/// </summary>
sealed class EarlyLeaveCheck(PlayDriver game)
{
    const int MaxWindows = 3;

    const float SecondsToArrive = .4f, SecondsToShow = 1, SecondsBetweenChecks = .2f;

    /// <summary>Returns a short description of the fault, or an empty string if there is none or the tab can't be left.</summary>
    public string FindFault()
    {
        if (!Leave()) return "";

        string[] windows = ButtonPress.GetOpenWindows();
        HashSet<string> opened = [];
        bool isTold = false;
        for (float waited = 0; waited < LatePress.Lateness + SecondsToShow; waited += SecondsBetweenChecks)
        {
            game.Seconds(SecondsBetweenChecks);
            opened.UnionWith(ButtonPress.GetOpenWindows().Except(windows));
            isTold |= game.Toast != null;
        }

        if (game.Recorder.All<IMessage>().FirstOrDefault(Brings) is { } gift)
            return opened.Count == 0 && !isTold ? $"never shows a player who has left the rewards of its {gift.GetType().Name}" : "";
        return opened.Count > 0 ? $"takes a player who has left to {string.Join(' ', opened)}" : "";
    }

    bool Leave()
    {
        for (int i = 0; i < MaxWindows && PopupManager.I.AnyPopup; i++) game.Back();

        string tab = MainTabs.Current == MainMenuConst.HERO ? MainMenuConst.TRAIN : MainMenuConst.HERO;
        if (PopupManager.I.AnyPopup || game.TouchPoint($"Menu/{tab}") is not { } point) return false;

        game.Tap(point);
        game.Seconds(SecondsToArrive);
        return MainTabs.Current == tab;
    }

    static bool Brings(IMessage message) => message.GetType().Name.EndsWith("Ack", StringComparison.Ordinal)
        && message.GetType().GetProperties().Any(field => field.GetValue(message) is List<TypIDVal> { Count: > 0 });
}
