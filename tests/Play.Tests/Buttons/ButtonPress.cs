using ProtoBuf;

namespace Testing;

/// <summary>Presses a button with real input, and describes the reaction.</summary>
sealed class ButtonPress(PlayDriver game)
{
    /// <summary>Prefix of the description if no window has opened, but something looks different.</summary>
    public const string ChangesPrefix = "changes ";

    const float ObservationSeconds = .4f, SecondsToAnswer = 1, MaxToastSeconds = 5, MaxCloudSeconds = 15;

    /// <summary>Requests that the client sends by itself.</summary>
    static readonly string[] background = ["HeartBeatReq", "RallyListReq", "RallyJoinCountReq", "GetUnionMessageReq"];

    /// <summary>Read-only requests, which the server may grant to any player.</summary>
    static readonly string[] reading =
    [
        "RankList", "GetAllUnionChatRooms", "GetTroopHerosProps", "SendUnionMailTimes", "UnionInviteRecommendPlayer", "ActvInfo", "Union",
        "UnifyPlayerInfos",
    ];

    /// <summary>Null if the server answers without delay.</summary>
    public LatePress? Late { get; } = LatePress.Lateness > 0 ? new(game) : null;

    /// <summary>
    /// Returns a short description of the reaction, or an empty string if there is none. Some buttons only react when held.
    /// </summary>
    public string PressAndDescribe(VisibleButton button)
    {
        string answer = ObserveAnswer(() => Tap(button));
        return answer != "" || button.Node.Alive == null ? answer : ObserveAnswer(() => Hold(button.Point));
    }

    /// <summary>
    /// Runs the action of a disabled button in spite of its reason, and returns the requests that the server has granted but should have
    /// refused. Read-only requests and those that the client sends by itself don't count.
    /// </summary>
    public string[] FindGrantedRequests(SceneObject button)
    {
        if (button.Alive?.Find<PointerListener>().Alive is not { onClick: { } use }) return [];

        game.Recorder.Clear();
        Type[] asked = [];
        try
        {
            asked = MessageMgr.CaptureRequests(() => use(button, new()));
        }
        catch (Exception)
        {
            // The data it needs is missing, which is the best reason to disable it.
        }

        Settle(game);
        Stage.TakeErrors();

        return [.. game.Recorder.All<IResultMessage>()
            .Where(message => message.Result == ErrCodeSuccess && asked.Contains(message.GetType()))
            .Select(message => message.GetType().Name[..^3]).Distinct().Except(reading)];
    }

    /// <summary>Waits until the window has opened. On the way to the map, clouds cover the screen for longer.</summary>
    public static void Settle(PlayDriver game)
    {
        game.Seconds(SecondsToAnswer);
        for (float waited = 0; waited < MaxCloudSeconds && game.IsShown("CloudEffect"); waited += SecondsToAnswer)
            game.Seconds(SecondsToAnswer);
    }

    /// <summary>
    /// Returns the requests after the first <paramref name="since"/> messages, without those that the client sends by itself.
    /// </summary>
    public static string[] SentRequests(PlayDriver game, int since = 0) =>
        [.. game.Recorder.Names.Skip(since).Where(name => name.EndsWith("Req", StringComparison.Ordinal)).Except(background)];

    /// <summary>Returns the current tab, followed by all open windows.</summary>
    public static string[] GetOpenWindows()
    {
        var popups = PopupManager.I.Hosts.SelectMany(host => host.Children)
            .Where(popup => popup.IsActiveInScene && popup.Children.Count > 0);
        var older = WndMgr.GetShowUI().Values.Where(window => window.Showed && window is not TipsWindow);
        return [MainTabs.Current, .. popups.Select(popup => popup.Name), .. older.Select(window => window.Name)];
    }

    string ObserveAnswer(Action press)
    {
        for (float waited = 0; game.Toast != null && waited < MaxToastSeconds; waited += ObservationSeconds)
            game.Seconds(ObservationSeconds);

        // Changes that happen without the press don't count as a reaction.
        var earlier = VisibleState.Now();
        game.Seconds(ObservationSeconds);
        var before = VisibleState.Now();
        string[] windows = GetOpenWindows(), sounds = [.. game.Heard];
        game.Recorder.Clear();

        press();
        bool hasSpoken = game.Heard.Except(sounds).Any(sound => sound.StartsWith("voice_", StringComparison.Ordinal));
        Settle(game);

        if (game.WantsToQuit || game.WantsToRestart) return "ends the game";
        if (GetOpenWindows().Except(windows).ToArray() is [_, ..] opened) return $"opens {string.Join(' ', opened)}";
        if (windows.Except(GetOpenWindows()).ToArray() is [_, ..] closed) return $"closes {string.Join(' ', closed)}";
        if (game.Toast is { } toast) return $"says “{toast}”";
        if (SentRequests(game) is [_, ..] sent) return $"requests {string.Join(' ', sent)}";
        if (UIInput.Selected?.Find<InputField>() != null) return "takes the keyboard";
        if (hasSpoken) return "speaks";

        var changes = VisibleState.Now().ChangedSince(before).Except(before.ChangedSince(earlier)).ToList();
        return changes is [] ? "" : $"{ChangesPrefix}{string.Join(' ', changes.Take(3).Select(change => change.Node.Name))}";
    }

    void Tap(VisibleButton button)
    {
        if (Late != null)
            Late.Tap(button);
        else
            game.Tap(button.Point);
    }

    void Hold(Vector2 point)
    {
        game.Press(point);
        game.Seconds(SecondsToAnswer);
        game.Release();
    }
}
