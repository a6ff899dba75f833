namespace Script.Logo;

/// <summary>Offers a link to the support desk if loading takes too long.</summary>
public sealed class LogoLoadFail : Component
{
    static LogoLoadFail? ins;

    public SceneObject _serviceObj;

    /// <summary>Seconds until the link is offered.</summary>
    public float _time = 45;

    /// <summary>Set to true, for example once loading has ended, to hide the support link or to prevent it from being shown.</summary>
    public static bool isStopIEnum
    {
        get;
        set
        {
            field = value;
            if (value) ShowServiceObj(false);
        }
    }

    public static void ShowServiceObj(bool show)
    {
        if (ins == null) return;

        ins._serviceObj.Active = show && AIhelpService.Instance.IsOpen;
        if (!show) return;

        ins._serviceObj.Get<Text>("Text").Value = BootText.Support;
        string trace = $"entrance:{BILogInfo.FTEEntranceReq}_{BILogInfo.FTEEntranceAck} fte:{BILogInfo.GetBIFTEInfo()}";
        BILog.UserFte("loading_time_out", "2", new JsonBIObj("loading_fte", trace));
    }

    protected override void OnCreate()
    {
        ins = this;
        _serviceObj.OnClick(() => AIhelpService.Instance.ShowFAQs());
    }

    // The loading screen is shown again for every login, so restart the timer each time.
    protected override void OnEnable()
    {
        isStopIEnum = false;
        StartRoutine(ShowServiceAfterDelay());
    }

    protected override void OnDisable() => _serviceObj.Active = false;

    IEnumerator ShowServiceAfterDelay()
    {
        yield return Wait.RealSeconds(_time);
        ShowServiceObj(!isStopIEnum);
    }
}
