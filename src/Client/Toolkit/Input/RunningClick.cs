namespace Skeln;

/// <summary>The click that is being handled, and the series of clicks that it belongs to.</summary>
public static class RunningClick
{
    /// <summary>The latest of a series of clicks in the same place, the first of which sent a request to the server.</summary>
    static ClickGuard lastClickInSeries;

    /// <summary>Null while no click is running.</summary>
    public static SceneObject? Button { get; private set; }

    /// <summary>
    /// Whether the player is claiming several rewards in a row. If a row with a button that leads elsewhere then moves up under the
    /// pointer, a click on it isn't intended. The series ends when the player moves the pointer, or has had time to read what is there now.
    /// </summary>
    public static bool IsClaiming => !lastClickInSeries.AcceptsAnswers;

    /// <summary>Runs the button's action.</summary>
    /// <returns>The types of the answers that the server has yet to send.</returns>
    internal static Type[] Run(SceneObject? button, Action use)
    {
        var outer = Button;
        Button = button;
        try
        {
            var answers = MessageMgr.CaptureRequests(use);
            if (answers is not []) Input.ConsumeClick();
            if (answers is not [] || IsClaiming) lastClickInSeries = ClickGuard.Now;
            return answers;
        }
        finally
        {
            Button = outer;
        }
    }
}
