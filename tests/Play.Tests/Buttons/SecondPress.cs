using ProtoBuf;

namespace Testing;

/// <summary>
/// Presses a button again before the server has answered, repeatedly if that takes long. If the first press confirmed a question, presses
/// the button that had opened the question.
/// </summary>
sealed class SecondPress(PlayDriver game)
{
    const float SecondsToReact = .3f, SecondsBetweenPresses = 2;

    /// <summary>If the newest button belongs to a question, this is the one that opened the question.</summary>
    Target asking;

    Target newest;

    /// <summary>Remembers the button that is about to be pressed.</summary>
    public void Aim(VisibleButton button)
    {
        asking = IsInMessageBox(button) ? newest : default;
        newest = new(button.Point, GameDriver.HitAt(button.Point));
    }

    /// <summary>Returns a short description of the fault, or an empty string if there is none or the button has gone.</summary>
    public string FindFault()
    {
        var target = newest.IsInSight ? newest : asking;
        if (!target.IsInSight) return "";

        string[] windows = ButtonPress.GetOpenWindows(), asked = ButtonPress.SentRequests(game);
        string? toast = game.Toast;
        int messages = game.Recorder.Names.Length;

        game.Tap(target.Point);
        game.Seconds(SecondsToReact);
        float left = LatePress.Lateness - LatePress.MinPressInterval - SecondsToReact;
        for (; left > SecondsBetweenPresses && target.IsInSight; left -= SecondsBetweenPresses)
        {
            game.Seconds(SecondsBetweenPresses - SecondsToReact);
            game.Tap(target.Point);
            game.Seconds(SecondsToReact);
        }

        string[] opened = [.. ButtonPress.GetOpenWindows().Except(windows)];
        string[] askedAgain = [.. ButtonPress.SentRequests(game, since: messages).Intersect(asked)];
        string? said = game.Toast == toast ? null : game.Toast;
        game.Seconds(LatePress.Lateness);

        string when = $"when {target.Hit} is pressed before the answer to {string.Join(' ', asked)}";
        if (opened is [_, ..]) return $"opens {string.Join(' ', opened)} {when}";
        if (said != null) return $"says “{said}” {when}";
        if (RefusedAfterSuccess() is { } refused) return $"is refused by {refused} {when}";
        return askedAgain is [_, ..] ? $"repeats {string.Join(' ', askedAgain)} {when}" : "";
    }

    static bool IsInMessageBox(VisibleButton button) => MessageBoxView.Template.EndsWith($"/{button.Window}", StringComparison.Ordinal);

    string? RefusedAfterSuccess() => game.Recorder.All<IResultMessage>().GroupBy(answer => answer.GetType().Name)
        .FirstOrDefault(answers => answers.First().Result == ErrCodeSuccess && answers.Any(answer => answer.Result != ErrCodeSuccess))?.Key;

    /// <param name="Hit">The path of the object at that point.</param>
    readonly record struct Target(Vector2 Point, string? Hit)
    {
        public bool IsInSight => Hit != null && GameDriver.HitAt(Point) == Hit;
    }
}
