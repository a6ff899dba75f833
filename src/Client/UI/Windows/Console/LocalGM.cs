using Skeln.Map;

namespace Helper;

/// <summary>Console commands that the client executes itself.</summary>
public static class LocalGM
{
    public static readonly Dictionary<string, Action<string[]>> GMMap = new(StringComparer.OrdinalIgnoreCase)
    {
        ["changeaccount"] = ChangeAccount,
        ["event"] = EventCommands.Run,
        ["search"] = Search,
        ["uses"] = ReportTemplateUses,
        ["castskill"] = CastSkill,
    };

    /// <summary>
    /// "search food 3" goes to the nearest farm of level 3. In this command, monsters are called "barbarian", wood "iron" and crystal
    /// "uranium".
    /// </summary>
    public static void Search(string[] args)
    {
        bool isSent = TryParseSearch(args, out var type, out int level) && LSearchInterface.I.Search(type, level, GoToFirst);
        if (!isSent) FloatTips.FloatKey("Search_found_nothing");

        static void GoToFirst(List<SearchResult> found)
        {
            const float secondsToSwitch = .8f;
            if (found is [var nearest, ..])
                MainTabs.GoTo(WORLD, () => NTimer.CountDown(secondsToSwitch, () => LSearch.I.SearchSummonRallyEnemy(nearest)));
            else
                FloatTips.FloatKey("Search_found_nothing");
        }
    }

    /// <summary>"castskill 20410" makes a hero on the merge field launch the projectiles and hit boxes of that skill.</summary>
    static void CastSkill(string[] args)
    {
        bool isNumber = int.TryParse(args.FirstOrDefault(), out int skill);
        Game.Level.GameSimulation.Cast(isNumber ? skill : 0);
    }

    static bool TryParseSearch(string[] args, out LSearchInterface.SearchType type, out int level)
    {
        type = default;
        level = 0;
        return args is [var kind, var number] && Enum.TryParse(kind, ignoreCase: true, out type) && int.TryParse(number, out level);
    }

    /// <summary>Shows how many map objects use templates whose path contains the first word. Paths and object ids are logged.</summary>
    public static void ReportTemplateUses(string[] args)
    {
        if (args is not [{ Length: > 0 } part, ..] || Map.currentMap?.data.modelTemplateManager is not { } templates)
            return;

        int uses = 0;
        foreach (var template in templates.modelTemplates.Values)
        {
            string path = template.GetLODTemplatePath(0);
            if (!path.Contains(part, StringComparison.OrdinalIgnoreCase)) continue;
            if (templates.FindReference(template.id) is not [_, ..] users) continue;

            uses += users.Count;
            Log.Info($"{path} is used by {string.Join(", ", users)}");
        }

        FloatTips.FloatMsg($"{part}: {uses}");
    }

    /// <summary>Switches to another device id, derived from the first word, and logs in to its account on the same server.</summary>
    public static void ChangeAccount(string[] args)
    {
        if (args is not [{ Length: > 0 } suffix, ..]) return;

        PlatformInfo.I.CreatNewUDID(suffix);
        var login = LoginMgr.I;
        login.ClearCacheAccounts();
        login.SetCharacterOrder(new() { action = CharacterAction.LoginServer, serverid = login.loginData.serverid }, 0);
        login.SaveAccounts();
        Main.ReStart();
    }
}
