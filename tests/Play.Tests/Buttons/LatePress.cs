using System.Globalization;

namespace Testing;

/// <summary>
/// Taps a button whose answers come late: by as many seconds as <c>LATE=1.5</c> says. An impatient player presses again meanwhile or
/// leaves, by turns.
/// </summary>
sealed class LatePress(PlayDriver game)
{
    /// <summary>What comes sooner is the second half of a double click, and is lost on purpose.</summary>
    public const float Patience = .7f;

    /// <summary>In seconds.</summary>
    public static readonly float Lateness = float.Parse(Environment.GetEnvironmentVariable("LATE") ?? "0", CultureInfo.InvariantCulture);

    /// <summary>In seconds. The client goes on asking by itself, so there may always be something under way.</summary>
    static readonly float LongestWait = Lateness + .5f;

    readonly SecondPress secondPress = new(game);
    readonly Departure departure = new(game);

    bool leaves;

    /// <summary>What was wrong with the newest, in a few words; empty if nothing was.</summary>
    public string Fault { get; private set; } = "";

    public void Tap(SeenButton button)
    {
        Fault = "";
        game.Script.Lateness = Lateness;
        secondPress.Aim(button);
        game.Tap(button.Point);
        game.Seconds(Patience);

        if (ButtonPress.AskedOf(game) is [_, ..])
        {
            Fault = leaves ? departure.FindFault() : secondPress.FindFault();
            leaves = !leaves;
        }

        for (float waited = 0; waited < LongestWait && game.Script.IsHoldingBack; waited += Stage.FrameTime) game.Frames(1);
        game.Script.Lateness = 0;
    }
}
