namespace Script.Logo;

/// <summary>Settings of the build, defined in the first scene.</summary>
public sealed class Q5R8Config : Component
{
    /// <summary>Off in the main game.</summary>
    public bool IsQ5R8;

    /// <summary>Whether the player selects the character manually. Set at the start, depending on the environment.</summary>
    public bool IsShowLoginPanel = true;

    /// <summary>Host and port of a gateway to use in place of the entrance's.</summary>
    public string GateAddr = "";

    public bool OpenOldHUDMenu;
    public bool IsUseFightHeroData;

    /// <summary>Whether the tutorial runs. Switched on at the start.</summary>
    public bool IsOpenFTE;

    /// <summary>Whether to use the fast login, with the player and server given below.</summary>
    public bool IsFastLoginBate;

    /// <summary>0 for those of the selected character.</summary>
    public int FastLoginPlayerId, FastLoginServerId;

    /// <summary>Shows the frame rate and the developer tools, and logs the memory at each checkpoint.</summary>
    public bool OpenFPSLog;

    public bool LocalBuyMonthCard;

    /// <summary>Whether the world map's modules start during the first frames of play instead of before it.</summary>
    public bool Map_Delay_Init;

    /// <summary>Whether the cool-downs of adverts use the local clock.</summary>
    public bool DomeIsNoNet = true;

    /// <summary>The first scene's settings, or the defaults if that scene isn't loaded.</summary>
    public static Q5R8Config I
    {
        get => field = field.Alive ?? new SceneObject(nameof(Q5R8Config)) { Active = false }.Add<Q5R8Config>();
        private set;
    }

    protected override void OnCreate()
    {
        I = this;
        SceneObject.KeepOnLoad();
        if (AppInfo.OtaEntranceType != EnvironmentType.None) return;

        D.EnableHostLog(true);
        D.SetLogLevel(LogLevel.Error);
    }

    protected override void OnStart()
    {
        IsOpenFTE = true;
        IsShowLoginPanel = AppInfo.Env is "beta" or "dev";
        LoginMgr.IS_START_GAME_LOGIN = IsShowLoginPanel;
        SceneObject.Child("Dev").Active = OpenFPSLog;
    }
}
