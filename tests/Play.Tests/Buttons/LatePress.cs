using System.Globalization;

namespace Testing;

/// <summary>
/// Taps a button while the server's answers are delayed by the number of seconds in <c>LATE=1.5</c>. An impatient player presses again or
/// leaves in the meantime, alternately.
/// </summary>
sealed class LatePress(PlayDriver game)
{
    /// <summary>Seconds until the next tap. An earlier one would count as a double click, which is ignored on purpose.</summary>
    public const float MinPressInterval = .7f;

    /// <summary>Delay of the answers in seconds.</summary>
    public static readonly float Lateness = float.Parse(Environment.GetEnvironmentVariable("LATE") ?? "0", CultureInfo.InvariantCulture);

    /// <summary>In seconds. The client keeps sending requests by itself, so there may always be one without an answer.</summary>
    static readonly float MaxWait = Lateness + .5f;

    readonly SecondPress secondPress = new(game);
    readonly EarlyLeaveCheck earlyLeaveCheck = new(game);

    bool leaves;

    /// <summary>A short description of what went wrong with the last tap; empty if nothing did.</summary>
    public string Fault { get; private set; } = "";

    public void Tap(VisibleButton button)
    {
        Fault = "";
        game.Script.Lateness = Lateness;
        secondPress.Aim(button);
        game.Tap(button.Point);
        game.Seconds(MinPressInterval);

        if (ButtonPress.SentRequests(game) is [_, ..])
        {
            Fault = leaves ? earlyLeaveCheck.FindFault() : secondPress.FindFault();
            leaves = !leaves;
        }

        for (float waited = 0; waited < MaxWait && game.Script.HasDelayedMessages; waited += Stage.FrameTime) game.Frames(1);
        game.Script.Lateness = 0;
    }
}
