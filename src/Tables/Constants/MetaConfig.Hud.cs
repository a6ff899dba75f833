namespace Game.Config;

// The main screen.
public static partial class MetaConfig
{
    /// <summary>Interval of the shop button animation.</summary>
    public static readonly float HUD_Shop_Btn_Animation_Show_Time = 8;

    /// <summary>Interval of the month-card button animation.</summary>
    public static readonly float HUD_Monthlycard_Btn_Animation_Show_Time = 8;

    /// <summary>Seconds the chapter-task node waits before deciding on its effect.</summary>
    public static readonly float Main_Task_Ftetime = 1;

    /// <summary>Game levels at which the chapter-task node shows its effect.</summary>
    public static readonly int[] Main_Task_Fte_on =
    [
        31, 32, 33, 34, 35, 51, 52, 53, 54, 55, 61, 62, 63, 64, 65, 81, 82, 83, 84, 85, 101, 102, 103, 104, 105,
    ];

    /// <summary>Chapter tasks that show the guide finger.</summary>
    public static readonly int[] Fte_Era_Levelup = [1, 2, 3];

    /// <summary>Game level that unlocks the troop button; below it the tip 'DIZI_37' names this level.</summary>
    public static readonly float UnlockTroopsBtn = 15;

    /// <summary>Scale between map and mini-map coordinates.</summary>
    public static readonly float World_MiniMap_Scale = 0.8f;

    /// <summary>Choosable rally wait times in minutes (× 60000 ms).</summary>
    public static readonly int[] RallyCountDown = [5, 15, 30, 60];

    /// <summary>Gather time = 1 × load / production.</summary>
    public static readonly float GatherWeightCoeff = 1;

    /// <summary>
    /// Restraint rows of attacker soldier types 1 to 4, indexed by defender type; an entry above 100 marks a restrained defender.
    /// </summary>
    public static readonly int[] battle_restrict1 = [100, 100, 100, 130, 100];
    public static readonly int[] battle_restrict2 = [130, 100, 100, 100, 100];
    public static readonly int[] battle_restrict3 = [100, 130, 100, 100, 100];
    public static readonly int[] battle_restrict4 = [100, 100, 130, 100, 100];

    /// <summary>Item the action-point popup offers when action points are short for a march.</summary>
    public static readonly float EnergyIteam = 11111222;

    /// <summary>Item the action-point popup offers when rally horns are short for a rally.</summary>
    public static readonly float Item_Clarion = 11111223;

    /// <summary>Ms between alliance invitations on the HUD.</summary>
    public static readonly float UnionPushCDTimes = 1800000;

    /// <summary>Seconds the hero-try event waits for its ad.</summary>
    public static readonly float EventsTime = 20;

    /// <summary>Seconds of the hero-try event while trying.</summary>
    public static readonly float HeroEventsTime = 120;

    /// <summary>Hero of the special-hero reminder.</summary>
    public static readonly int Hero_show = 1005007;

    /// <summary>Minutes between that hero's talk bubbles.</summary>
    public static readonly float Hero_bubble_Interval_Time = 0.7f;

    /// <summary>Seconds a talk bubble stays.</summary>
    public static readonly float Hero_bubble_Continued_Time = 10;

    /// <summary>Countdown of the ad-event widget; its slider runs down in steps of 0.02.</summary>
    public static readonly float Trigger_ad_countdown_cd = 8;

    /// <summary>Marquee scroll speed; the marquee uses twice this.</summary>
    public static readonly float Scroll_Speed = 100;
}
