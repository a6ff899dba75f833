namespace Game.Config;

// The main screen.
public static partial class MetaConfig
{
    /// <summary>Seconds between animations of the shop button.</summary>
    public static readonly float HUD_Shop_Btn_Animation_Show_Time = 8;

    public static readonly float HUD_Monthlycard_Btn_Animation_Show_Time = 8;

    /// <summary>Seconds until the line with the chapter's task shows an arrow.</summary>
    public static readonly float Main_Task_Ftetime = 1;

    /// <summary>Game levels at which the line with the chapter's task shows an arrow.</summary>
    public static readonly int[] Main_Task_Fte_on =
    [
        31, 32, 33, 34, 35, 51, 52, 53, 54, 55, 61, 62, 63, 64, 65, 81, 82, 83, 84, 85, 101, 102, 103, 104, 105,
    ];

    /// <summary>Eras in which the guide finger points at the promotion to the next one.</summary>
    public static readonly int[] Fte_Era_Levelup = [1, 2, 3];

    /// <summary>Game level that unlocks the troop button. Below it, the text 'DIZI_37' mentions the level before this one.</summary>
    public static readonly float UnlockTroopsBtn = 15;

    public static readonly float World_MiniMap_Scale = 0.8f;

    /// <summary>Waiting times for rallies that the player can choose from, in minutes.</summary>
    public static readonly int[] RallyCountDown = [5, 15, 30, 60];

    /// <summary>Factor for a troop's load, which limits how much it can gather.</summary>
    public static readonly float GatherWeightCoeff = 1;

    /// <summary>
    /// Advantages of soldier types 1 to 4 when attacking. The first value is for defenders of type 1. Values above 100 mean an advantage.
    /// </summary>
    public static readonly int[] battle_restrict1 = [100, 100, 100, 130, 100];
    public static readonly int[] battle_restrict2 = [130, 100, 100, 100, 100];
    public static readonly int[] battle_restrict3 = [100, 130, 100, 100, 100];
    public static readonly int[] battle_restrict4 = [100, 100, 130, 100, 100];

    /// <summary>Item that restores stamina.</summary>
    public static readonly float EnergyIteam = 11111222;

    /// <summary>Item that restores the horns for rallies.</summary>
    public static readonly float Item_Clarion = 11111223;

    /// <summary>Milliseconds until the main screen offers an alliance again. New invitations don't wait for it.</summary>
    public static readonly float UnionPushCDTimes = 1800000;

    /// <summary>Seconds for which a hero trial is offered.</summary>
    public static readonly float EventsTime = 20;

    /// <summary>Duration of a hero trial in seconds.</summary>
    public static readonly float HeroEventsTime = 120;

    /// <summary>Hero shown by the special-hero reminder.</summary>
    public static readonly int Hero_show = 1005007;

    /// <summary>Minutes from one of that hero's speech bubbles to the next.</summary>
    public static readonly float Hero_bubble_Interval_Time = 0.7f;

    /// <summary>Seconds that a speech bubble is shown.</summary>
    public static readonly float Hero_bubble_Continued_Time = 10;

    /// <summary>Seconds that the ad-event widget is shown.</summary>
    public static readonly float Trigger_ad_countdown_cd = 8;

    /// <summary>Scroll speed of the marquee, which uses twice this value.</summary>
    public static readonly float Scroll_Speed = 100;
}
