using System.Text.RegularExpressions;

namespace Testing;

/// <summary>
/// Presses every visible button, and records those with faults. Continues in each window that opens; when a window has no new buttons left,
/// returns to windows that closed too early.
/// </summary>
/// <param name="start">Where the walk begins; null for the current tab.</param>
sealed partial class ButtonWalk(PlayDriver game, int number, WalkStart? start)
{
    /// <summary>How many rows of a list are pressed.</summary>
    const int MaxPressesPerKey = 2;

    const int MaxSilentTries = 3;

    readonly Random dice = new(number);
    readonly ButtonPress press = new(game);
    readonly WindowNavigator navigator = new(game, start);

    /// <summary>By key: how often each button was pressed, and how often it was pressed without ever reacting.</summary>
    readonly Dictionary<string, int> pressed = [], silent = [];
    readonly HashSet<string> answering = [];
    readonly HashSet<SceneObject> touched = [];

    /// <summary>
    /// Silent buttons. Each may be the current tab, so it is tried again after another button has changed the window, or when nothing new
    /// is left to press.
    /// </summary>
    readonly List<VisibleButton> unanswered = [];

    /// <summary>Keys of buttons that change their own window, as tabs do.</summary>
    readonly HashSet<string> changing = [];

    /// <summary>Number of buttons left to press in each window.</summary>
    readonly Dictionary<string, int> waiting = [];

    /// <summary>Each press with the reaction to it.</summary>
    public List<string> Answers { get; } = [];

    /// <summary>The faults that were found, each with its button and a picture.</summary>
    public List<string> Faults { get; } = [];

    public IReadOnlyCollection<string> Windows => waiting.Keys;

    /// <summary>Runs until the given number of buttons or all of them have been pressed.</summary>
    public void Go(int most)
    {
        int visits = 0, returns = 0;
        while (Answers.Count < most)
        {
            if (start != null && Answers.Count >= visits * start.PressesPerVisit)
            {
                navigator.GoToStart();
                visits++;
            }

            var seen = ScanButtons();
            if (NextButtonsIn(seen) is [_, ..] buttons)
            {
                Press(dice.GetItems(buttons, 1)[0]);
                returns = 0;
            }
            else if (unanswered.Find(button => seen.Exists(other => ReferenceEquals(other.Node, button.Node))) is { } quiet)
            {
                TryAgain(quiet.Window);
            }
            else if (waiting.FirstOrDefault(window => window.Value > 0).Key is { } next)
            {
                if (!navigator.Reach(next)) waiting[next] = 0;
            }
            else if (returns < (start?.Ways.Length ?? 1))
            {
                navigator.GoToStart();
                returns++;
            }
            else
            {
                return;
            }
        }
    }

    /// <summary>Returns the next candidates: buttons in windows come first, and among them those that were pressed least.</summary>
    VisibleButton[] NextButtonsIn(List<VisibleButton> seen) =>
        seen.Where(IsNew).GroupBy(button => (button.IsOnMainScreen, pressed.GetValueOrDefault(button.Key)))
            .MinBy(group => group.Key)?.ToArray() ?? [];

    bool IsNew(VisibleButton button)
    {
        if (start != null && button.IsOnMainScreen && button.Window != start.Screen) return false;

        int silences = silent.GetValueOrDefault(button.Key);
        return !touched.Contains(button.Node)
            && (silences == 0 ? pressed.GetValueOrDefault(button.Key) < MaxPressesPerKey : silences < MaxSilentTries);
    }

    List<VisibleButton> ScanButtons()
    {
        var seen = VisibleButton.All();
        foreach (var window in seen.GroupBy(button => button.Window))
            waiting[window.Key] = window.Count(IsNew);
        return seen;
    }

    void TryAgain(string window)
    {
        touched.ExceptWith(unanswered.Where(button => button.Window == window).Select(button => button.Node));
        unanswered.RemoveAll(button => button.Window == window);
    }

    void Press(VisibleButton button)
    {
        string name = button.ToString();
        var windows = VisibleButton.All().Select(other => other.Window).ToHashSet();
        pressed[button.Key] = pressed.GetValueOrDefault(button.Key) + 1;
        touched.Add(button.Node);
        if (button.Cover is { } cover) ReportFault(name, $"is covered by {cover}");

        bool isRefused = Refusal.IsBlocked(button.Node);
        string answer = press.PressAndDescribe(button);
        Answers.Add($"{name} {answer}");
        if (answer != "")
            RecordAnswer(button, answer);
        else if (!answering.Contains(button.Key) && !button.IsGrey)
            RecordSilence(button, name);

        if (press.Late is { Fault: not "" } late) ReportFault(name, late.Fault);
        foreach (string error in Stage.TakeErrors()) ReportFault(name, $"logs {error}");
        foreach (string text in game.Words.Where(IsTextKey)) ReportFault(name, $"shows the text key “{text}”");
        if (isRefused) CheckServerRefuses(button, name);
        if (game.WantsToQuit || game.WantsToRestart || !GameServer.IsConnected) navigator.RestartGame();
        navigator.Note(button, ScanButtons().Select(other => other.Window).Except(windows));
    }

    /// <summary>Checks that the server refuses what the button refuses, since a modified client may send the request anyway.</summary>
    void CheckServerRefuses(VisibleButton button, string name)
    {
        if (button.Node.Alive is not { IsActiveInScene: true } || !Refusal.IsBlocked(button.Node)) return;

        string[] windows = [.. VisibleButton.All().Select(other => other.Window).Distinct()];
        foreach (string request in press.FindGrantedRequests(button.Node))
            ReportFault(name, $"is refused, but the server grants its {request}");
        if (VisibleButton.All().Exists(other => !windows.Contains(other.Window))) navigator.GoToStart();
    }

    void RecordAnswer(VisibleButton button, string answer)
    {
        answering.Add(button.Key);
        silent.Remove(button.Key);
        if (!answer.StartsWith(ButtonPress.ChangesPrefix, StringComparison.Ordinal)) return;

        changing.Add(button.Key);
        TryAgain(button.Window);
    }

    void RecordSilence(VisibleButton button, string name)
    {
        int silences = silent[button.Key] = silent.GetValueOrDefault(button.Key) + 1;
        if (silences < MaxSilentTries)
            unanswered.Add(button);
        else if (!IsOpenTab(button))
            ReportFault(name, "does nothing");
    }

    /// <summary>Whether the button is the selected tab, which reacts once another one is selected.</summary>
    bool IsOpenTab(VisibleButton button)
    {
        var row = button.Node.Parent;
        var other = VisibleButton.All().Find(other => changing.Contains(other.Key) && other.Key != button.Key
            && (ReferenceEquals(other.Node.Parent, row) || ReferenceEquals(other.Node.Parent?.Parent, row?.Parent)));
        if (other == null) return false;

        game.Tap(other.Point);
        ButtonPress.Settle(game);
        return press.PressAndDescribe(button) != "";
    }

    void ReportFault(string button, string fault)
    {
        if (Faults.Exists(known => known.StartsWith($"{button} {fault}", StringComparison.Ordinal))) return;

        Faults.Add($"{button} {fault}\n    {game.Picture($"button-{number}-{Faults.Count + 1}")}");
    }

    /// <summary>Whether a text is an unresolved key. Some players have names that look like one.</summary>
    bool IsTextKey(string text) => TextKey().IsMatch(text) && game.Feature<PeopleFeature>().FindPerson(text) == null;

    /// <summary>Matches a word with an underscore, an error code, or an unfilled placeholder.</summary>
    [GeneratedRegex(@"^[A-Za-z][A-Za-z0-9_]*_[A-Za-z0-9_]+$|ErrCode|\{\d\}")]
    private static partial Regex TextKey();
}
