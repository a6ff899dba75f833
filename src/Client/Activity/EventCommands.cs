namespace Logic;

/// <summary>
/// Console commands for events: "event" lists them, "event end 12" ends one, "event sign 12 3" reaches the third day of a sign-in event,
/// "event until 12 5" ends one in five minutes, and "event alone" toggles <see cref="ActivityMgr.EanbleDebug"/>.
/// </summary>
static class EventCommands
{
    /// <summary>The commands. Each receives a day or a number of minutes, which defaults to 1.</summary>
    static readonly Dictionary<string, Action<UIActivityTest, int>> orders = new()
    {
        ["end"] = (test, _) => test.ActivityEnd(),
        ["close"] = (test, _) => test.CloseActivity(),
        ["close-all"] = (test, _) => test.CloseAllActivity(),
        ["announce"] = Announce,
        ["until"] = EndIn,
        ["disband"] = DisbandIn,
        ["sign"] = SignIn,
        ["gift"] = ClaimGift,
        ["tasks"] = (test, _) => test.KingRoadRandomTask(),
        ["day"] = (test, _) => test.KingRoadUnlockDay(),
        ["days"] = (_, _) => ActivityMgr.AreAllDaysOpen = true,
        ["rewards"] = (test, _) => test.UIGetRewardList(),
        ["alone"] = (_, _) => ActivityMgr.EanbleDebug ^= true,
        ["log"] = (_, _) => UIActivityTest.LogsNotices ^= true,
    };

    /// <param name="args">A command, an event id, and the day or the minutes. If empty, only lists the events.</param>
    public static void Run(string[] args)
    {
        foreach (var activity in ActivityMgr.I.Activities)
            Log.Info($"{activity.Id} {activity.Brief.Name}: {activity.Brief.CurrentState}");
        if (args is not [var order, .. var numbers] || !orders.TryGetValue(order, out var act)) return;

        var test = new SceneObject("Events").Add<UIActivityTest>();
        if (long.TryParse(numbers.ElementAtOrDefault(0), out long id)) test.actvId = id;
        act(test, int.TryParse(numbers.ElementAtOrDefault(1), out int number) ? number : 1);
        test.SceneObject.Destroy();
    }

    static long TimeIn(int minutes) => GameTime.Time + minutes * TimeSpan.MillisecondsPerMinute;

    static void Announce(UIActivityTest test, int minutes)
    {
        test.facstTime = TimeIn(minutes);
        test.CommanderFacst();
    }

    static void EndIn(UIActivityTest test, int minutes)
    {
        test.endTime = TimeIn(minutes);
        test.closeTime = test.endTime;
        test.CommanderEnd();
    }

    static void DisbandIn(UIActivityTest test, int minutes)
    {
        test.closeTime = TimeIn(minutes);
        test.UnionDisband();
    }

    static void SignIn(UIActivityTest test, int day)
    {
        test.signDay = day;
        test.ServenSignDaysLogin();
    }

    static void ClaimGift(UIActivityTest test, int day)
    {
        test.signDay = day;
        test.ServenSignDaysLoginReward();
    }
}
