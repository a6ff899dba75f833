namespace UI;

/// <summary>A line of a battle log. Events within a round are formatted later, by the window that shows the log.</summary>
/// <param name="round">Number of the event's round, from 1; 0 for a line without an event.</param>
public sealed class LogsInfo(string text, BLog? log = null, int round = 0)
{
    public string logText { get; } = text;
    public BLog? log { get; } = log;
    public int Round => round;

    /// <summary>Whether the text is final and fits the width of the list.</summary>
    public bool IsFormatted { get; init; }
}

/// <summary>Formats the log of a battle in the reader's language.</summary>
public static class MailBattleLogFormater
{
    /// <summary>Colours of the log, which are light enough for a dark background.</summary>
    const string Heading = "#FFFFFF", Own = "#00FF00", Other = "#FF0000", Figure = "#C18944", Hero = "#D98289";

    const string LineMark1 = "     ", LineMark2 = "         ", LineMark3 = "            ";
    const string HeroSeparator = " ＆ ";

    /// <summary>Name shown in green: the reader's if it occurs in the introduction, otherwise that of the first player there.</summary>
    public static string SelfPlayName { get; private set; } = "";

    public static List<LogsInfo> FormatBlog(BReportLog logs)
    {
        SelfPlayName = WhoseSide(logs.introduction?.args ?? []);
        List<LogsInfo> lines = [new(Title("LC_MAIL_mail_battle_Introduction"))];
        Add(lines, ParseIntroduction(logs.introduction));

        AddHeading("LC_MAIL_mail_our_team");
        foreach (var troop in logs.atkTroop) Add(lines, ParseBattleFormation(troop));
        AddHeading("LC_MAIL_mail_enemy_team");
        foreach (var troop in logs.defTroop) Add(lines, ParseBattleFormation(troop));

        int round = 0;
        foreach (var log in logs.roundLogs)
        {
            if (log.typ == BlogType.BRlogTypeRoundStart) round++;
            lines.Add(new("", log, round));
        }

        AddHeading("LC_MAIL_mail_battle_end");
        Add(lines, logs.battleEnd == null ? LineMark1 + LocalizationMgr.Get("Battle_story_drawn") : ParseBattleEnd(logs.battleEnd));
        return lines;

        void AddHeading(string key) => lines.AddRange([new("\n"), new(Title(key))]);
    }

    /// <summary>Formats an event as one or more lines. An event that doesn't occur within rounds results in an empty line.</summary>
    public static List<string> FormatBlogRoundInfo(LogsInfo line)
    {
        if (line.log is not { } log) return [line.logText];
        if (log.typ != BlogType.BRlogTypeRoundStart) return [FormatEvent(log.typ, new Reader(log.args))];

        string round = LocalizationMgr.Format("LC_MAIL_mail_round_counter", line.Round);
        return ["\n", $"<color={Heading}>{round}</color>"];
    }

    /// <summary>Formats an event within a round. The arguments must be read in the order in which the server has written them.</summary>
    static string FormatEvent(BlogType type, Reader args) => type switch
    {
        BlogType.BRlogTypeAttack => LineMark1
            + LocalizationMgr.Format("LC_MAIL_mail_normal_atk", args.Troop(), args.Amount(), args.Troop(), args.Amount()),
        BlogType.BRlogTypeCounter => LineMark1
            + LocalizationMgr.Format("LC_MAIL_mail_back_atk", args.Troop(), args.Amount(), args.Troop(), args.Amount()),
        BlogType.BRlogTypeTSkill => LineMark1
            + LocalizationMgr.Format("LC_MAIL_mail_skill_atk", args.Troop(), args.Amount(), args.Troop(), args.Amount(), args.Skill()),
        BlogType.BRlogTypeDmg => LineMark2 + LocalizationMgr.Format("LC_MAIL_mail_soldier_loss", args.Troop(), args.Amount()),
        BlogType.BRlogTypeCure => LineMark2 + LocalizationMgr.Format("LC_MAIL_mail_soldier_heal", args.Troop(), args.Amount()),
        BlogType.BRlogTypeTowerDmg => LineMark3
            + LocalizationMgr.Format("LC_MAIL_mail_defense_tower_loss", args.Percent(), args.LargeNumber()),
        BlogType.BRlogTypeTowerKill => LineMark3 + LocalizationMgr.Format("LC_MAIL_mail_defense_tower_atk", args.LargeNumber()),
        _ => "",
    };

    /// <summary>Value of an argument, according to its type.</summary>
    public static object GetBLogArg(BLogArg arg) => arg.type switch
    {
        2 => arg.i32v,
        3 => arg.i64v,
        4 => arg.fltv,
        5 => arg.strv,
        _ => "",
    };

    static void Add(List<LogsInfo> lines, string? text)
    {
        if (text != null) lines.Add(new(text));
    }

    static string Title(string key) => $"<color={Heading}>{LocalizationMgr.Get(key)}</color>";

    /// <summary>Formats the introduction, which names the opponents.</summary>
    static string? ParseIntroduction(BLog? log)
    {
        if (log is not { typ: BlogType.BRlogTypeTroopAtkTroop or BlogType.BRlogTypeTroopAtkCity })
            return null;

        var args = new Reader(log.args);
        return LineMark1 + (log.typ == BlogType.BRlogTypeTroopAtkTroop
            ? LocalizationMgr.Format("LC_MAIL_mail_battle_with_content", args.Troop(), args.Troop())
            : LocalizationMgr.Format("LC_MAIL_mail_battle_to_content", args.Troop(), args.City()));
    }

    static string WhoseSide(List<BLogArg> args)
    {
        string reader = LPlayer.I.PlayerName;
        if (reader != "" && args.Exists(arg => arg.strv == reader)) return reader;

        // Monsters take up two arguments, followed by the player they attacked.
        const int nameOfFirst = 2, nameOfSecond = 4;
        string first = args.ElementAtOrDefault(nameOfFirst)?.strv ?? "";
        return first != "" ? first : args.ElementAtOrDefault(nameOfSecond)?.strv ?? "";
    }

    static string? ParseBattleFormation(BLog log)
    {
        var args = new Reader(log.args);
        return log.typ switch
        {
            BlogType.BRlogTypeTroopInfo => PlayerTroop("LC_MAIL_mail_team_content"),
            BlogType.BRlogTypeLeaderTroopInfo => PlayerTroop("LC_MAIL_mail_team_captain_content"),
            BlogType.BRlogTypeMemberTroopInfo => PlayerTroop("LC_MAIL_mail_team_member_content"),
            BlogType.BRlogTypeNpcTroopInfo => NpcTroop(),
            BlogType.BRlogTypeNpcCityInfo =>
                LineMark1 + LocalizationMgr.Format("LC_MAIL_mail_enemy_team_npc_city_content", args.City(), "", args.Amount()),
            _ => null,
        };

        string PlayerTroop(string key) => LineMark1 + LocalizationMgr.Format(key, args.Player(), args.Heroes(), args.Amount());

        string NpcTroop()
        {
            var troop = CH<CNpcTroop>.I(args.Number());
            string name = LocalizationMgr.Format("LC_MAIL_mail_lv_name", Amount(troop?.Lvl ?? 0), troop?.Name ?? "");
            return LineMark1 + LocalizationMgr.Format("LC_MAIL_mail_enemy_team_npc_troop_content", name, HeroesOf(troop), args.Amount());
        }
    }

    static string? ParseBattleEnd(BLog? log)
    {
        if (log is not { typ: BlogType.BRlogTypeBattleEnd }) return null;

        var args = new Reader(log.args);
        return LineMark1 + LocalizationMgr.Format("LC_MAIL_mail_battle_end_content", args.Troop(), args.Amount());
    }

    static string Amount(int number) => $"<color={Figure}>{number}</color>";

    static string HeroWithLevel(string name, int level) =>
        $"<color={Hero}>[{name}]</color> <color={Figure}>{LocalizationMgr.Get("LC_MAIL_mail_level")}{level}</color>";

    static string HeroesOf(CNpcTroop? troop) => string.Join(HeroSeparator, (troop?.HeroCompositionList() ?? [])
        .Select(hero => CH<CHeroNpc>.I(hero.Id))
        .OfType<CHeroNpc>()
        .Select(hero => HeroWithLevel(hero.Name, hero.Lvl)));

    /// <summary>Reads an event's arguments one by one. Missing arguments of a damaged event are read as empty.</summary>
    sealed class Reader(IReadOnlyList<BLogArg> args)
    {
        const int PlayerTroopCode = 101, RallyCode = 102, NpcTroopCode = 103, NpcCityCode = 104, PlayerCityCode = 105;

        int next;

        public int Number() => Next() switch
        {
            string => 0,
            var number => Convert.ToInt32(number),
        };

        public string Amount() => MailBattleLogFormater.Amount(Number());

        public string LargeNumber() => $"<color={Figure}>{Number():N0}</color>";

        public string Percent() =>
            $"<color={Figure}>{(Next() is float share ? share : 0) * 100:N1}%</color>";

        public string Skill() => CH<CBattleSkill>.I(Number())?.Name ?? "";

        public string Player()
        {
            string alliance = Text();
            string name = Text();
            string color = name == SelfPlayName ? Own : Other;
            return $"<color={color}>{UIHelper.PlainName(UIHelper.Tagged(alliance, name))}</color>";
        }

        public string Heroes() => string.Join(HeroSeparator, Enumerable.Range(0, Number()).Select(_ =>
        {
            var hero = CH<CR8Hero>.I(Number());
            return HeroWithLevel(LocalizationMgr.Get(hero?.Name ?? ""), Number());
        }));

        public string Troop()
        {
            switch (Number())
            {
                case PlayerTroopCode: return PlayerTroop();
                case RallyCode: return LocalizationMgr.Get("LC_MAIL_mail_mass_troop") + PlayerTroop();
                case NpcTroopCode: return NpcTroop();
                default: return "";
            }
        }

        public string City()
        {
            switch (Number())
            {
                case PlayerCityCode: return LocalizationMgr.Format("LC_MAIL_mail_city_name", Player());
                case NpcCityCode:
                    var city = CH<CNpcCity>.I(Number());
                    return LocalizationMgr.Format("LC_MAIL_mail_lv_name", city?.Lvl ?? 0, city?.Name ?? "");
                default: return "";
            }
        }

        string PlayerTroop()
        {
            string player = Player();

            // Skip the troop's number, which isn't used.
            next++;
            return player;
        }

        string NpcTroop()
        {
            var troop = CH<CNpcTroop>.I(Number());
            string name = troop?.Name ?? "";
            string heroes = HeroesOf(troop);
            if (heroes != "") name += $" {heroes}";
            return LocalizationMgr.Format(
                "LC_MAIL_mail_lv_name", MailBattleLogFormater.Amount(troop?.Lvl ?? 0), $"<color={Other}>{name}</color>");
        }

        string Text() => $"{Next()}";

        object Next() => next < args.Count ? GetBLogArg(args[next++]) : "";
    }
}
