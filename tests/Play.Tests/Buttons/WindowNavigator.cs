using Dizi.Game.Sprite.Fight;
using Game.Level;

namespace Testing;

/// <summary>Remembers which button opened which window, to find the way to each window again.</summary>
/// <param name="start">Where the walk begins; null for the road.</param>
sealed class WindowNavigator(PlayDriver game, WalkStart? start)
{
    /// <summary>Maximum number of returns to the start while looking for one window.</summary>
    const int MaxStarts = 3;

    readonly HashSet<Door> doors = [];

    int visits;

    public void Note(VisibleButton button, IEnumerable<string> opened) =>
        doors.UnionWith(opened.Select(window => new Door(button.Window, button.Key, window)));

    /// <summary>Opens a window through the known buttons. Forgets buttons that have gone or open something else now.</summary>
    public bool Reach(string window)
    {
        if (start != null) GoToStart();
        for (int starts = 0; starts < MaxStarts;)
        {
            var seen = VisibleButton.All();
            var here = seen.Select(button => button.Window).ToHashSet();
            if (here.Contains(window)) return true;

            if (FindDoor(here, window) is not { } door)
            {
                starts++;
                GoToStart();
            }
            else if (seen.Find(button => button.Key == door.Button) is not { } button || !Opens(button, door.To))
            {
                doors.Remove(door);
            }
        }

        return false;
    }

    /// <summary>Restarts the game, for example after a logout or when another client has taken over the connection.</summary>
    public void RestartGame()
    {
        game.Restart();
        game.UntilHud();
        game.SkipGuides();
    }

    /// <summary>Returns the first button on the shortest way to the window.</summary>
    Door? FindDoor(HashSet<string> here, string window)
    {
        List<string> reached = [window];
        for (int i = 0; i < reached.Count; i++)
        {
            foreach (var door in doors.Where(door => door.To == reached[i]))
            {
                if (here.Contains(door.From)) return door;
                if (!reached.Contains(door.From)) reached.Add(door.From);
            }
        }

        return null;
    }

    bool Opens(VisibleButton button, string window)
    {
        game.Tap(button.Point);
        ButtonPress.Settle(game);
        return VisibleButton.All().Exists(other => other.Window == window);
    }

    public void GoToStart()
    {
        MainTabs.CloseWindows();
        UIOverview.I?.CloseWnd();
        ButtonPress.Settle(game);
        if (start == null) FieldVisit.I.Leave();
        if (MainTabs.Current != MainMenuConst.TRAIN)
            MainTabs.Switch(MainMenuConst.TRAIN);
        else if (!FieldVisit.I.IsOn)
            MainTabs.ShowBattleTab();
        ButtonPress.Settle(game);

        // A fight or an open question can't be left otherwise.
        if (SceneBattleManager.I.IsInBattle || !VisibleButton.All().Exists(button => button.IsOnMainScreen))
            RestartGame();
        start?.Ways[visits++ % start.Ways.Length](game);
    }

    sealed record Door(string From, string Button, string To);
}
